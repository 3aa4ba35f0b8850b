#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Enum.h"

namespace Engine {

ENUM(Reachability, None, CarrierNetwork, LocalNetwork);

/// Facts about the computer. What it doesn't tell reads as 0 or as the empty text.
class Machine {
 public:
  static std::string GetModel();
  /// By which its owner and the network know it.
  static std::string GetName();
  static std::string GetOperatingSystem();
  /// Such as "es"; the one that its owner reads best comes first.
  static std::vector<std::string> GetLanguages();

  static std::string GetProcessorType();
  /// Logical processors.
  static int GetProcessorCount();
  /// MHz.
  static int GetProcessorFrequency();

  /// All of the system's memory, in MB.
  static int GetMemorySize();
  /// Of this process, in bytes: what is in use, and what the allocator has taken from the system.
  struct HeapSize {
    size_t Allocated = 0;
    size_t Reserved = 0;
  };
  static HeapSize GetHeapSize();

  /// The best network that is up. That doesn't promise that any server answers.
  static Reachability GetReachability();

  // To try the game on other machines than this one; none goes back to the truth.
  static void PretendMemorySize(std::optional<int> megabytes);
  /// While there is no network by pretence, web requests fail to connect.
  static void PretendReachability(std::optional<Reachability> reachability);
  static bool IsPretendingOffline();

  static void Reset();
};

}  // namespace Engine
