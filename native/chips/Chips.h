#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "native/chips/CpuRecords.h"

namespace Native {

/// All that is known of a machine's processors.
struct CpuTopology {
  std::vector<Cpu::Processor> Processors;
  std::vector<Cpu::Core> Cores;
  std::vector<Cpu::Cluster> Clusters;
  std::vector<Cpu::Package> Packages;
  std::vector<std::string> PackageNames;
  std::vector<Cpu::UArchInfo> UArchInfos;
  std::array<std::vector<Cpu::Cache>, Cpu::CacheLevelCount> Caches;
};

/// Where the functions of Exports.h have their answers from.
class Chips {
 public:
  /// Without processors when the machine doesn't tell.
  static CpuTopology ReadTopology();
  /// Of a Mali graphics chip; 0 for any other.
  static int CountGraphicsCores();

  // To try the game on other machines than this one; none goes back to the truth.
  static void PretendTopology(std::optional<CpuTopology> topology);
  static void PretendGraphicsCores(std::optional<int> count);

  static void Reset();
};

}  // namespace Native
