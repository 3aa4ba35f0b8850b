/*
 * Copies everything the processor library knows into one immutable block, which the living CpuInfo
 * objects share. The first object loads the block between Initialize and Deinitialize, later ones
 * find it through a weak pointer, and it goes away with its last holder. The getters then answer
 * from the block without the library, and records refer to each other by index into its lists.
 */
#include "game/platform/hardware/CpuInfo.h"

#include <array>

#include "game/platform/hardware/Bindings.h"

namespace Corvane::Enterprise {
namespace {

// The library writes straight into the vector through a void pointer, so Record must have the
// layout that the library uses.
template <class Record>
List<Record> FetchCpuRecords(uint32_t count, void (&fill)(void*, uint32_t, uint32_t)) {
  std::vector<Record> records(count);
  // An empty vector's data() need not be null, so null is passed explicitly.
  fill(count > 0 ? records.data() : nullptr, count, sizeof(Record));
  return List<Record>(std::move(records));
}

std::array<List<Cpu::Cache>, Cpu::CacheLevelCount> FetchCachesByLevel() {
  std::array<uint32_t, Cpu::CacheLevelCount> counts = {};
  const uint32_t total = Bindings::GetCachesCount(&counts[0], &counts[1], &counts[2], &counts[3], &counts[4]);
  const auto caches = FetchCpuRecords<Cpu::Cache>(total, Bindings::GetCaches);

  std::array<List<Cpu::Cache>, Cpu::CacheLevelCount> levels;
  int next = 0;
  // The library gives one run of caches sorted by level, which is cut up by the counts. Counts 8,
  // 8, 2, 1, 0 put indices 0-7, 8-15, 16-17 and 18 into the first four levels and leave the fifth
  // empty. The check of next keeps the index inside the run if the counts add up to more.
  for (size_t level = 0; level < levels.size(); ++level) {
    for (uint32_t i = 0; i < counts[level] && next < caches.Count(); ++i) levels[level].Add(caches[next++]);
  }
  return levels;
}

template <class Item>
std::optional<Item> ItemOrNone(const List<Item>& items, int index) {
  if (index < 0 || index >= items.Count()) return std::nullopt;
  return items[index];
}

}  // namespace

struct CpuInfo::Data {
  List<Cpu::Processor> Processors;
  List<Cpu::Core> Cores;
  List<Cpu::Cluster> Clusters;
  List<Cpu::UArchInfo> UArchInfos;
  List<Cpu::Package> Packages;
  List<std::string> PackageNames;
  std::array<List<Cpu::Cache>, Cpu::CacheLevelCount> Caches;
};

std::weak_ptr<const CpuInfo::Data> CpuInfo::_sharedData;

CpuInfo::CpuInfo() : _data(_sharedData.lock()) {
  // A failed load leaves both pointers empty, so the next CpuInfo tries again.
  if (!_data) _sharedData = _data = Load();
}

std::shared_ptr<const CpuInfo::Data> CpuInfo::Load() {
  if (!Bindings::Initialize()) return nullptr;

  const auto data = std::make_shared<Data>();
  data->Processors = FetchCpuRecords<Cpu::Processor>(Bindings::GetProcessorsCount(), Bindings::GetProcessors);
  data->Cores = FetchCpuRecords<Cpu::Core>(Bindings::GetCoresCount(), Bindings::GetCores);
  data->Clusters = FetchCpuRecords<Cpu::Cluster>(Bindings::GetClustersCount(), Bindings::GetClusters);
  data->UArchInfos = FetchCpuRecords<Cpu::UArchInfo>(Bindings::GetUArchInfosCount(), Bindings::GetUArchInfos);
  data->Packages = FetchCpuRecords<Cpu::Package>(Bindings::GetPackagesCount(), Bindings::GetPackages);
  // Names are fetched now, because GetName is called after Deinitialize.
  for (int i = 0; i < data->Packages.Count(); ++i) data->PackageNames.Add(Bindings::GetPackageName(i));
  data->Caches = FetchCachesByLevel();
  Bindings::Deinitialize();
  return data;
}

// The block is shared, so callers get a clone that they may change.
List<Cpu::Processor> CpuInfo::GetProcessors() const { return _data ? _data->Processors.Clone() : nullptr; }

List<Cpu::Core> CpuInfo::GetCores() const { return _data ? _data->Cores.Clone() : nullptr; }

List<Cpu::Cluster> CpuInfo::GetClusters() const { return _data ? _data->Clusters.Clone() : nullptr; }

List<Cpu::Package> CpuInfo::GetPackages() const { return _data ? _data->Packages.Clone() : nullptr; }

List<Cpu::UArchInfo> CpuInfo::GetUArchInfos() const { return _data ? _data->UArchInfos.Clone() : nullptr; }

List<Cpu::Cache> CpuInfo::GetCaches(Cpu::CacheLevel level) const {
  // A level outside the array throws std::out_of_range, unlike an index in a record, which gives
  // none.
  return _data ? _data->Caches.at(static_cast<size_t>(level)).Clone() : nullptr;
}

std::optional<Cpu::Core> CpuInfo::GetCore(const Cpu::Processor& processor) const {
  return _data ? ItemOrNone(_data->Cores, processor._Core) : std::nullopt;
}

std::optional<Cpu::Cluster> CpuInfo::GetCluster(const Cpu::Core& core) const {
  return _data ? ItemOrNone(_data->Clusters, core._Cluster) : std::nullopt;
}

std::string CpuInfo::GetName(const Cpu::Package& package) const {
  // Load adds the names in the order of the packages, so _Name is used as a package's position.
  return _data ? ItemOrNone(_data->PackageNames, package._Name).value_or("") : "";
}

}  // namespace Corvane::Enterprise
