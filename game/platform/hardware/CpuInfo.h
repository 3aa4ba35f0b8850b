#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/List.h"
#include "game/util/Namespaces.h"
#include "native/chips/CpuRecords.h"

namespace Corvane::Enterprise {

namespace Cpu = Native::Cpu;

/// Describes the device's processors. The library is asked once for all instances that are alive together.
/// Main thread only.
class CpuInfo {
 public:
  CpuInfo();

  /// False when the library can't tell, and after Dispose. Every list is then absent.
  bool GetValid() const { return _data != nullptr; }

  List<Cpu::Processor> GetProcessors() const;
  List<Cpu::Core> GetCores() const;
  List<Cpu::Cluster> GetClusters() const;
  List<Cpu::Package> GetPackages() const;
  List<Cpu::UArchInfo> GetUArchInfos() const;
  List<Cpu::Cache> GetCaches(Cpu::CacheLevel level) const;

  // An index outside its list means none, as a negative one does.
  std::optional<Cpu::Core> GetCore(const Cpu::Processor& processor) const;
  std::optional<Cpu::Cluster> GetCluster(const Cpu::Core& core) const;
  /// Empty for none.
  std::string GetName(const Cpu::Package& package) const;

  /// Lets go of the data sooner than the destructor would.
  void Dispose() { _data = nullptr; }

 private:
  struct Data;

  static std::shared_ptr<const Data> Load();

  static std::weak_ptr<const Data> _sharedData;
  std::shared_ptr<const Data> _data;
};

class CpuUtils {
 public:
  static CpuInfo GetCpuInfo() { return CpuInfo(); }
};

}  // namespace Corvane::Enterprise
