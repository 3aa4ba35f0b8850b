#pragma once

// The C interface of the phone's two libraries about its chips. Between initialize and deinitialize, each `get` fills
// an array of `count` records (CpuRecords.h) of `size` bytes.

#include <cstdint>

extern "C" {

/// False when the processors can't be described.
bool bindings_cpuinfo_initialize();
void bindings_cpuinfo_deinitialize();

uint32_t bindings_cpuinfo_get_processors_count();
void bindings_cpuinfo_get_processors(void* first, uint32_t count, uint32_t size);
uint32_t bindings_cpuinfo_get_cores_count();
void bindings_cpuinfo_get_cores(void* first, uint32_t count, uint32_t size);
uint32_t bindings_cpuinfo_get_clusters_count();
void bindings_cpuinfo_get_clusters(void* first, uint32_t count, uint32_t size);
uint32_t bindings_cpuinfo_get_packages_count();
void bindings_cpuinfo_get_packages(void* first, uint32_t count, uint32_t size);
uint32_t bindings_cpuinfo_get_uarch_infos_count();
void bindings_cpuinfo_get_uarch_infos(void* first, uint32_t count, uint32_t size);
/// Lasts until deinitialize.
const char* bindings_cpuinfo_get_package_name(uint32_t index);

/// Writes the count of each level, and returns their sum.
uint32_t bindings_cpuinfo_get_caches_count(uint32_t* l1i, uint32_t* l1d, uint32_t* l2, uint32_t* l3, uint32_t* l4);
/// Level after level, in that order.
void bindings_cpuinfo_get_caches(void* first, uint32_t count, uint32_t size);

/// Less than 1 when no count is known.
int32_t bindings_maligpuinfo_get_cores_number();
}
