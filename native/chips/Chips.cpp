/*
 * Turns what the cpuinfo library knows of the machine's processors into the plain records of
 * CpuRecords.h, and reads the core count of a Mali graphics chip from its driver. The library
 * links its structures by pointers; the records hold indexes into the vectors of one CpuTopology
 * instead, so they can be copied and handed out. ReadTopology starts the library, then has the
 * helpers fill the vectors in the library's own order, on which those indexes rest. Two file-wide
 * optionals hold pretended answers, which go before the real ones while they are set.
 */
#include "native/chips/Chips.h"

#include <cpuinfo.h>

#include <cstdio>
#include <span>

#include "engine/core/Frame.h"
#include "engine/device/Files.h"

namespace Native {
namespace {

std::optional<CpuTopology> pretendedTopology;
std::optional<int> pretendedGraphicsCores;

// Finds an item's place by the distance between the pointers, so `first` must be the start of the
// array that holds it: first + 3 gives 3. A null item, as for a processor without an L4 cache,
// gives -1.
template <class Item>
int32_t IndexAmong(const Item* first, const Item* item) {
  return item ? static_cast<int32_t>(item - first) : -1;
}

/// The numbers are the same, but for one.
Cpu::UArch ToUArch(cpuinfo_uarch design) {
  return design == cpuinfo_uarch_cortex_x1 ? Cpu::UArch::CortexX1 : static_cast<Cpu::UArch>(design);
}

/// What cores and clusters have in common.
template <class Record>
Record WithDesignOf(Record record, const auto& source) {
  record.ProcessorStart = source.processor_start;
  record.ProcessorCount = source.processor_count;
  record._Package = IndexAmong(cpuinfo_get_packages(), source.package);
  record.Vendor = static_cast<Cpu::Vendor>(source.vendor);
  record.UArch = ToUArch(source.uarch);
  // The library has cpuid in its structures on x86 and midr on ARM. The requires test drops the
  // line that wouldn't compile, and that member of the record keeps its 0.
  if constexpr (requires { source.cpuid; }) record.CpuId = source.cpuid;
  if constexpr (requires { source.midr; }) record.Midr = source.midr;
  record.Frequency = source.frequency;
  return record;
}

void ReadProcessors(CpuTopology& topology) {
  for (const cpuinfo_processor& processor : std::span(cpuinfo_get_processors(), cpuinfo_get_processors_count())) {
    // The braces fill the record by position, so the order must stay that of the members of
    // Cpu::Processor.
    topology.Processors.push_back({processor.smt_id, IndexAmong(cpuinfo_get_cores(), processor.core),
                                   IndexAmong(cpuinfo_get_clusters(), processor.cluster),
                                   IndexAmong(cpuinfo_get_packages(), processor.package),
                                   IndexAmong(cpuinfo_get_l1i_caches(), processor.cache.l1i),
                                   IndexAmong(cpuinfo_get_l1d_caches(), processor.cache.l1d),
                                   IndexAmong(cpuinfo_get_l2_caches(), processor.cache.l2),
                                   IndexAmong(cpuinfo_get_l3_caches(), processor.cache.l3),
                                   IndexAmong(cpuinfo_get_l4_caches(), processor.cache.l4)});
  }
}

void ReadCoresAndClusters(CpuTopology& topology) {
  for (const cpuinfo_core& core : std::span(cpuinfo_get_cores(), cpuinfo_get_cores_count())) {
    const Cpu::Core own{.CoreId = core.core_id, ._Cluster = IndexAmong(cpuinfo_get_clusters(), core.cluster)};
    topology.Cores.push_back(WithDesignOf(own, core));
  }
  for (const cpuinfo_cluster& cluster : std::span(cpuinfo_get_clusters(), cpuinfo_get_clusters_count())) {
    const Cpu::Cluster own{
        .CoreStart = cluster.core_start, .CoreCount = cluster.core_count, .ClusterId = cluster.cluster_id};
    topology.Clusters.push_back(WithDesignOf(own, cluster));
  }
  for (const cpuinfo_uarch_info& design : std::span(cpuinfo_get_uarchs(), cpuinfo_get_uarchs_count())) {
    topology.UArchInfos.push_back({ToUArch(design.uarch), design.processor_count, design.core_count});
  }
}

void ReadPackages(CpuTopology& topology) {
  for (const cpuinfo_package& package : std::span(cpuinfo_get_packages(), cpuinfo_get_packages_count())) {
    // The size is taken before the name is added, so it is the name's own index: 0 for the first
    // package, 1 for the second.
    topology.Packages.push_back({static_cast<int32_t>(topology.PackageNames.size()), package.processor_start,
                                 package.processor_count, package.core_start, package.core_count, package.cluster_start,
                                 package.cluster_count});
    topology.PackageNames.push_back(package.name);
  }
}

std::vector<Cpu::Cache> ReadCaches(const cpuinfo_cache* first, uint32_t count) {
  std::vector<Cpu::Cache> caches;
  for (const cpuinfo_cache& cache : std::span(first, count)) {
    caches.push_back({cache.size, cache.associativity, cache.sets, cache.partitions, cache.line_size,
                      static_cast<Cpu::CacheFlags>(cache.flags), cache.processor_start, cache.processor_count});
  }
  return caches;
}

}  // namespace

CpuTopology Chips::ReadTopology() {
  if (pretendedTopology) return *pretendedTopology;

  CpuTopology topology;
  // The library's getters may be called only once this has succeeded. On failure the topology
  // stays empty, which bindings_cpuinfo_initialize then reports as false.
  if (!cpuinfo_initialize()) return topology;
  ReadProcessors(topology);
  ReadCoresAndClusters(topology);
  ReadPackages(topology);
  // The places in this array are those of CacheLevel, and bindings_cpuinfo_get_caches_count relies
  // on them.
  topology.Caches = {ReadCaches(cpuinfo_get_l1i_caches(), cpuinfo_get_l1i_caches_count()),
                     ReadCaches(cpuinfo_get_l1d_caches(), cpuinfo_get_l1d_caches_count()),
                     ReadCaches(cpuinfo_get_l2_caches(), cpuinfo_get_l2_caches_count()),
                     ReadCaches(cpuinfo_get_l3_caches(), cpuinfo_get_l3_caches_count()),
                     ReadCaches(cpuinfo_get_l4_caches(), cpuinfo_get_l4_caches_count())};
  return topology;
}

int Chips::CountGraphicsCores() {
  if (pretendedGraphicsCores) return *pretendedGraphicsCores;

  // The chip's driver describes it as "Mali-G72 12 cores r0p3 0x6221".
  const std::string description = Engine::TryReadFile("/sys/class/misc/mali0/device/gpuinfo").value_or("");
  int count = 0;
  // Skips the first word and reads up to four digits, so the text above gives 12. Without the
  // file, or with a second word that doesn't begin with a number, nothing is assigned and the
  // count stays 0.
  std::sscanf(description.c_str(), "%*s %4d cores", &count);
  return count;
}

// Counts from the next ReadTopology on: the copy that Exports.cpp holds stays as it is until it is
// initialized again. A pretended number of graphics cores shows at once, since that is asked anew
// at each call.
void Chips::PretendTopology(std::optional<CpuTopology> topology) { pretendedTopology = std::move(topology); }

void Chips::PretendGraphicsCores(std::optional<int> count) { pretendedGraphicsCores = count; }

void Chips::Reset() {
  pretendedTopology.reset();
  pretendedGraphicsCores.reset();
}

ON_RESET(Engine, &Chips::Reset)

}  // namespace Native
