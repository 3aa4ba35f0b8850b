/*
 * Answers the C functions by which the game asks about processors, caches and graphics cores.
 * bindings_cpuinfo_initialize takes one snapshot of the topology, and the other cpuinfo functions
 * read from it, so counts and records agree until it is replaced or cleared. Before that the
 * snapshot is empty and the counts are 0. The graphics core count stands apart and needs no
 * initialize.
 */
#include "native/chips/Exports.h"

#include <algorithm>

#include "native/chips/Chips.h"

namespace {

Native::CpuTopology exportedTopology;

/// A caller whose records have another size gets nothing.
template <class Record>
void ExportRecords(const std::vector<Record>& records, void* first, uint32_t count, uint32_t size) {
  // Another size means another layout, and copying would write past the caller's records or garble
  // them.
  if (size != sizeof(Record)) return;
  // Copies no more than either side has: of 8 cores, a caller with room for 10 gets 8 and its last
  // two records stay untouched.
  std::copy_n(records.begin(), std::min<size_t>(count, records.size()), static_cast<Record*>(first));
}

}  // namespace

bool bindings_cpuinfo_initialize() {
  // A second call replaces the snapshot, and with it the package names handed out before.
  exportedTopology = Native::Chips::ReadTopology();
  return !exportedTopology.Processors.empty();
}

void bindings_cpuinfo_deinitialize() { exportedTopology = {}; }

uint32_t bindings_cpuinfo_get_processors_count() { return exportedTopology.Processors.size(); }
uint32_t bindings_cpuinfo_get_cores_count() { return exportedTopology.Cores.size(); }
uint32_t bindings_cpuinfo_get_clusters_count() { return exportedTopology.Clusters.size(); }
uint32_t bindings_cpuinfo_get_packages_count() { return exportedTopology.Packages.size(); }
uint32_t bindings_cpuinfo_get_uarch_infos_count() { return exportedTopology.UArchInfos.size(); }

void bindings_cpuinfo_get_processors(void* first, uint32_t count, uint32_t size) {
  ExportRecords(exportedTopology.Processors, first, count, size);
}

void bindings_cpuinfo_get_cores(void* first, uint32_t count, uint32_t size) {
  ExportRecords(exportedTopology.Cores, first, count, size);
}

void bindings_cpuinfo_get_clusters(void* first, uint32_t count, uint32_t size) {
  ExportRecords(exportedTopology.Clusters, first, count, size);
}

void bindings_cpuinfo_get_packages(void* first, uint32_t count, uint32_t size) {
  ExportRecords(exportedTopology.Packages, first, count, size);
}

void bindings_cpuinfo_get_uarch_infos(void* first, uint32_t count, uint32_t size) {
  ExportRecords(exportedTopology.UArchInfos, first, count, size);
}

// The index is the _Name of a Package. Its "none", -1, arrives as 4294967295 and so fails the
// range check too.
const char* bindings_cpuinfo_get_package_name(uint32_t index) {
  return index < exportedTopology.PackageNames.size() ? exportedTopology.PackageNames[index].c_str() : "";
}

uint32_t bindings_cpuinfo_get_caches_count(uint32_t* l1i, uint32_t* l1d, uint32_t* l2, uint32_t* l3, uint32_t* l4) {
  uint32_t total = 0;
  size_t level = 0;
  // Pairs the pointers with the levels by their order. All five are written to, so none may be
  // null.
  for (uint32_t* count : {l1i, l1d, l2, l3, l4}) {
    *count = exportedTopology.Caches[level++].size();
    total += *count;
  }
  return total;
}

void bindings_cpuinfo_get_caches(void* first, uint32_t count, uint32_t size) {
  std::vector<Native::Cpu::Cache> caches;
  // The levels are joined without marks between them; the caller splits them by the counts. With
  // 8, 8, 2, 1 and 0 caches, the L2 ones start at 16.
  for (const auto& level : exportedTopology.Caches) caches.insert(caches.end(), level.begin(), level.end());
  ExportRecords(caches, first, count, size);
}

int32_t bindings_maligpuinfo_get_cores_number() { return Native::Chips::CountGraphicsCores(); }
