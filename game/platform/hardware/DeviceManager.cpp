/*
 * Collects the facts about the device once, from the engine, the graphics helpers and the
 * processor library, and keeps them in one shared object. The basic fields are filled first; the
 * chip's name and the list of processors are added after that, where the library is used at all.
 */
#include "game/platform/hardware/DeviceManager.h"

#include <climits>

#include "engine/core/Format.h"
#include "engine/device/Machine.h"
#include "engine/device/Window.h"
#include "engine/graphics/GraphicsDevice.h"
#include "game/platform/hardware/CpuInfo.h"
#include "game/platform/hardware/GpuInfo.h"
#include "game/platform/hardware/ScreenExt.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::Enterprise {
namespace {

// Adds the number of cores to the name when it is known: "X" with 14 cores becomes "X MP14". A
// count below 1, such as the -1 given on Google Play PC, leaves the name as it is.
std::string NameGraphicsDevice() {
  const int cores = MaliInfoAccess::GetCoresNumber();
  return cores >= 1 ? Format("{0} MP{1}", GraphicsDevice::GetName(), cores) : GraphicsDevice::GetName();
}

ProcessorInfo DescribeProcessor(const CpuInfo& cpu, const Cpu::Processor& processor) {
  const std::optional<Cpu::Core> core = cpu.GetCore(processor);
  // A processor without a core still gets an entry, made of the defaults, so the list keeps one
  // for each logical processor.
  if (!core) return {};

  // Filled by position, so the order of ProcessorInfo's fields matters. The cluster stays -1
  // unless one is found below.
  ProcessorInfo info{ToString(core->UArch), core->Midr, static_cast<int64_t>(core->Frequency), core->CoreId};
  if (const std::optional<Cpu::Cluster> cluster = cpu.GetCluster(*core)) info._clusterId = cluster->ClusterId;
  return info;
}

void AddProcessorDetails(DeviceInfo& info) {
  const CpuInfo cpu = CpuUtils::GetCpuInfo();
  if (!cpu.GetValid()) return;

  // Only the first package gives its name, also when there are several.
  if (!cpu.GetPackages().IsEmpty()) info._socName = cpu.GetName(cpu.GetPackages().First());
  for (const Cpu::Processor& processor : cpu.GetProcessors()) info._processors.Add(DescribeProcessor(cpu, processor));
}

}  // namespace

// Every caller gets the same object, so a change made through it is seen by all. Width and height
// stay those of the first call.
Shared<DeviceInfo> DeviceManager::GetDeviceInfo() {
  if (!_deviceInfo) _deviceInfo = MakeShared<DeviceInfo>(ResolveFixedDeviceInfo());
  return _deviceInfo;
}

DeviceInfo DeviceManager::ResolveFixedDeviceInfo() {
  // The initialisers must follow the order of the fields in DeviceInfo. The word size is that of a
  // pointer: 8 bytes of 8 bits give 64.
  DeviceInfo info{
      ._deviceModel = Machine::GetModel(),
      ._screenWidth = Window::GetWidth(),
      ._screenHeight = Window::GetHeight(),
      ._screenDpi = ScreenExt::GetScreenDPI(true).value_or(0),
      ._processorType = Machine::GetProcessorType(),
      ._cpuCoreCount = Machine::GetProcessorCount(),
      ._cpuFrequency = Machine::GetProcessorFrequency(),
      ._totalMemory = Machine::GetMemorySize(),
      ._graphicsDeviceName = NameGraphicsDevice(),
      ._graphicsDeviceVersion = GraphicsDevice::GetVersion(),
      ._graphicsDeviceType = GraphicsDevice::GetType(),
      ._graphicsMemory = GraphicsDevice::GetMemorySize(),
      ._isRenderingMultiThreaded = GraphicsDevice::IsMultiThreaded(),
      ._graphicsShaderLevel = GraphicsDevice::GetShaderLevel(),
      ._maximumTextureSize = GraphicsDevice::GetMaximumTextureSize(),
      ._supportInstancing = GraphicsDevice::SupportsInstancing(),
      ._wordSize = sizeof(void*) * CHAR_BIT,
      ._openGLExtensions = OpenGlInfo::GetExtensions(),
  };
  // On Google Play PC the processor library isn't asked, and _socName and _processors stay empty.
  if (Publishing::GetGroup() != StoreGroup::GooglePlayPc) AddProcessorDetails(info);
  return info;
}

}  // namespace Corvane::Enterprise
