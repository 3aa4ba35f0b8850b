#pragma once

// What the processor library fills in, byte for byte: the layouts are its interface. A member whose name begins with
// an underscore is an index into the records of that kind; a negative one means none.

#include <bit>
#include <cstddef>
#include <cstdint>

#include "native/chips/CpuNames.h"

namespace Native::Cpu {

/// Of the members in their order; one of 64 bits counts as its two halves joined by exclusive or.
template <class... Members>
int32_t HashOf(Members... members) {
  uint32_t hash = 0;
  const auto add = [&hash]<class Member>(Member member) {
    const auto bits = static_cast<uint64_t>(member);
    hash = (hash * 397) ^ static_cast<uint32_t>(sizeof(Member) == 8 ? bits ^ (bits >> 32) : bits);
  };
  (add(members), ...);
  return std::bit_cast<int32_t>(hash);
}

/// A logical processor.
struct Processor {
  uint32_t SmtId = 0;
  int32_t _Core = -1;
  int32_t _Cluster = -1;
  int32_t _Package = -1;
  int32_t _CacheL1I = -1;  // each among the caches of its level
  int32_t _CacheL1D = -1;
  int32_t _CacheL2 = -1;
  int32_t _CacheL3 = -1;
  int32_t _CacheL4 = -1;

  bool operator==(const Processor&) const = default;
  int32_t GetHashCode() const {
    return HashOf(SmtId, _Core, _Cluster, _Package, _CacheL1I, _CacheL1D, _CacheL2, _CacheL3, _CacheL4);
  }
};

struct Core {
  uint32_t ProcessorStart = 0;
  uint32_t ProcessorCount = 0;
  uint32_t CoreId = 0;
  int32_t _Cluster = -1;
  int32_t _Package = -1;
  Cpu::Vendor Vendor = {};
  Cpu::UArch UArch = {};
  uint32_t CpuId = 0;
  uint32_t Midr = 0;                  // the main identification register
  alignas(8) uint64_t Frequency = 0;  // Hz; 0 when unknown

  bool operator==(const Core&) const = default;
  int32_t GetHashCode() const {
    return HashOf(ProcessorStart, ProcessorCount, CoreId, _Cluster, _Package, Vendor, UArch, CpuId, Midr, Frequency);
  }
};

/// Cores of one kind.
struct Cluster {
  uint32_t ProcessorStart = 0;
  uint32_t ProcessorCount = 0;
  uint32_t CoreStart = 0;
  uint32_t CoreCount = 0;
  uint32_t ClusterId = 0;
  int32_t _Package = -1;
  Cpu::Vendor Vendor = {};
  Cpu::UArch UArch = {};
  uint32_t CpuId = 0;
  uint32_t Midr = 0;
  alignas(8) uint64_t Frequency = 0;

  bool operator==(const Cluster&) const = default;
  int32_t GetHashCode() const {
    return HashOf(ProcessorStart, ProcessorCount, CoreStart, CoreCount, ClusterId, _Package, Vendor, UArch, CpuId, Midr,
                  Frequency);
  }
};

/// A chip.
struct Package {
  int32_t _Name = -1;
  uint32_t ProcessorStart = 0;
  uint32_t ProcessorCount = 0;
  uint32_t CoreStart = 0;
  uint32_t CoreCount = 0;
  uint32_t ClusterStart = 0;
  uint32_t ClusterCount = 0;

  bool operator==(const Package&) const = default;
  int32_t GetHashCode() const {
    return HashOf(_Name, ProcessorStart, ProcessorCount, CoreStart, CoreCount, ClusterStart, ClusterCount);
  }
};

struct UArchInfo {
  Cpu::UArch UArch = {};
  uint32_t ProcessorCount = 0;
  uint32_t CoreCount = 0;

  bool operator==(const UArchInfo&) const = default;
  int32_t GetHashCode() const { return HashOf(UArch, ProcessorCount, CoreCount); }
};

struct Cache {
  uint32_t Size = 0;  // bytes
  uint32_t Associativity = 0;
  uint32_t Sets = 0;
  uint32_t Partitions = 0;
  uint32_t LineSize = 0;
  CacheFlags Flags = {};
  uint32_t ProcessorStart = 0;
  uint32_t ProcessorCount = 0;

  bool operator==(const Cache&) const = default;
  int32_t GetHashCode() const {
    return HashOf(Size, Associativity, Sets, Partitions, LineSize, Flags, ProcessorStart, ProcessorCount);
  }
};

/// In the order in which the library lists the caches.
enum class CacheLevel { L1I, L1D, L2, L3, L4 };
constexpr size_t CacheLevelCount = 5;

static_assert(std::endian::native == std::endian::little);
static_assert(sizeof(Processor) == 36 && offsetof(Processor, _CacheL1I) == 16);
static_assert(sizeof(Core) == 48 && offsetof(Core, Vendor) == 20 && offsetof(Core, Frequency) == 40);
static_assert(sizeof(Cluster) == 48 && offsetof(Cluster, Vendor) == 24 && offsetof(Cluster, Frequency) == 40);
static_assert(sizeof(Package) == 28);
static_assert(sizeof(UArchInfo) == 12);
static_assert(sizeof(Cache) == 32 && offsetof(Cache, Flags) == 20);

}  // namespace Native::Cpu
