/*
 * Gives the C functions of the processor library short names as references, not wrappers. A call
 * has the exact signature of the library's function, and a name can be passed on as a function, as
 * CpuInfo does with the Get functions.
 */
#pragma once

#include "native/chips/Exports.h"

namespace Corvane::Enterprise {

/// The functions of the processor library, by the framework's names.
struct Bindings {
  // CpuInfo goes on to the other functions only if this returns true, and calls Deinitialize after
  // its last fetch.
  static constexpr auto& Initialize = bindings_cpuinfo_initialize;
  static constexpr auto& Deinitialize = bindings_cpuinfo_deinitialize;
  // Fills the caller's buffer, given the buffer, the number of records and the size of one; ask
  // for the count first.
  static constexpr auto& GetProcessors = bindings_cpuinfo_get_processors;
  static constexpr auto& GetProcessorsCount = bindings_cpuinfo_get_processors_count;
  static constexpr auto& GetCores = bindings_cpuinfo_get_cores;
  static constexpr auto& GetCoresCount = bindings_cpuinfo_get_cores_count;
  static constexpr auto& GetClusters = bindings_cpuinfo_get_clusters;
  static constexpr auto& GetClustersCount = bindings_cpuinfo_get_clusters_count;
  static constexpr auto& GetPackages = bindings_cpuinfo_get_packages;
  static constexpr auto& GetPackagesCount = bindings_cpuinfo_get_packages_count;
  static constexpr auto& GetPackageName = bindings_cpuinfo_get_package_name;
  static constexpr auto& GetUArchInfos = bindings_cpuinfo_get_uarch_infos;
  static constexpr auto& GetUArchInfosCount = bindings_cpuinfo_get_uarch_infos_count;
  static constexpr auto& GetCaches = bindings_cpuinfo_get_caches;
  static constexpr auto& GetCachesCount = bindings_cpuinfo_get_caches_count;
};

}  // namespace Corvane::Enterprise
