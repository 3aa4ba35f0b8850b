/*
 * Gathers facts about the computer from kernel files, the C library and SDL, afresh at each call.
 * A pretended memory size or reachability goes before the real one until it is set to none or
 * Reset clears it. Failed lookups end as 0, an empty text or no network rather than as an
 * exception.
 */
#include "engine/device/Machine.h"

#include <SDL_locale.h>
#include <ifaddrs.h>
#include <malloc.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <memory>
#include <thread>

#include "engine/core/Frame.h"
#include "engine/device/Files.h"

namespace Engine {
namespace {

std::optional<int> pretendedMemorySize;
std::optional<Reachability> pretendedReachability;

std::string ReadKernelFact(const char* path) { return std::string(Trim(TryReadFile(path).value_or(""))); }

/// The value of the first line "name : value" that describes a processor.
std::string ReadProcessorFact(const std::string& name) {
  const std::string lines = ReadKernelFact("/proc/cpuinfo");
  // The line break ties the name to the start of a line, so the very first line can't match. A
  // name that isn't found gives npos, and the search for a colon from there gives npos too, so one
  // check covers both.
  const size_t colon = lines.find(':', lines.find('\n' + name));
  if (colon == lines.npos) return "";
  return std::string(Trim(lines.substr(colon + 1, lines.find('\n', colon) - colon - 1)));
}

// Stops at the first character that isn't a digit, so "2400.123" gives 2400. Without leading
// digits the number stays 0.
int ReadLeadingNumber(const std::string& text) {
  int number = 0;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

Reachability ReachabilityThrough(const ifaddrs& address) {
  const bool isInternet =
      address.ifa_addr && (address.ifa_addr->sa_family == AF_INET || address.ifa_addr->sa_family == AF_INET6);
  // An interface can be listed without an address, and the loopback runs on a machine without a
  // network; neither counts.
  if (!isInternet || !(address.ifa_flags & IFF_RUNNING) || address.ifa_flags & IFF_LOOPBACK) return Reachability::None;

  // Linux names mobile broadband interfaces with this prefix under its predictable naming scheme.
  const bool isModem = std::string_view(address.ifa_name).starts_with("ww");
  return isModem ? Reachability::CarrierNetwork : Reachability::LocalNetwork;
}

}  // namespace

std::vector<std::string> Machine::GetLanguages() {
  const std::unique_ptr<SDL_Locale, void (*)(void*)> preferred(SDL_GetPreferredLocales(), SDL_free);
  std::vector<std::string> languages;
  // SDL ends the list with an entry that has no language, and answers null when it knows of none.
  for (const SDL_Locale* locale = preferred.get(); locale && locale->language; ++locale)
    languages.push_back(locale->language);
  return languages;
}

std::string Machine::GetModel() { return ReadKernelFact("/sys/class/dmi/id/product_name"); }

std::string Machine::GetName() {
  utsname system;
  return uname(&system) == 0 ? system.nodename : "";
}

std::string Machine::GetOperatingSystem() {
  utsname system;
  if (uname(&system) != 0) return "";
  return std::string(system.sysname) + " " + system.release;
}

std::string Machine::GetProcessorType() { return ReadProcessorFact("model name"); }

int Machine::GetProcessorCount() { return std::thread::hardware_concurrency(); }

int Machine::GetProcessorFrequency() {
  const int kilohertz = ReadLeadingNumber(ReadKernelFact("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq"));
  // The first source is in kHz, so 3600000 becomes 3600. Where it is missing, the fallback is
  // already in MHz, but tells the current speed rather than the highest.
  return kilohertz > 0 ? kilohertz / 1000 : ReadLeadingNumber(ReadProcessorFact("cpu MHz"));
}

Machine::HeapSize Machine::GetHeapSize() {
  const struct mallinfo2 heap = mallinfo2();
  // Large blocks are mapped outside the arena and counted apart, so they are added to both
  // figures.
  return {heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd};
}

int Machine::GetMemorySize() {
  // The product is formed before the shift turns bytes into MB: 4194304 pages of 4096 bytes give
  // 16384.
  return pretendedMemorySize.value_or(sysconf(_SC_PHYS_PAGES) * sysconf(_SC_PAGESIZE) >> 20);
}

Reachability Machine::GetReachability() {
  if (pretendedReachability) return *pretendedReachability;

  ifaddrs* addresses = nullptr;
  if (getifaddrs(&addresses) != 0) return Reachability::None;
  Reachability best = Reachability::None;
  for (ifaddrs* address = addresses; address; address = address->ifa_next) {
    // Relies on the order in which the values of Reachability are declared, from worst to best.
    best = std::max(best, ReachabilityThrough(*address));
  }
  freeifaddrs(addresses);
  return best;
}

void Machine::PretendMemorySize(std::optional<int> megabytes) { pretendedMemorySize = megabytes; }

void Machine::PretendReachability(std::optional<Reachability> reachability) { pretendedReachability = reachability; }

// An empty optional doesn't equal None, so this is false without a pretence, even if there really
// is no network.
bool Machine::IsPretendingOffline() { return pretendedReachability == Reachability::None; }

void Machine::Reset() {
  pretendedMemorySize.reset();
  pretendedReachability.reset();
}

ON_RESET(Engine, &Machine::Reset)

}  // namespace Engine
