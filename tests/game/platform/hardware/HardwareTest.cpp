/*
 * Checks how the description of processors, graphics and screen is put together from what the
 * machine reports. Chips takes a made-up topology, which CpuInfo reads and DeviceManager turns
 * into a DeviceInfo. Descriptions are shared or remembered, so the made-up values must be in place
 * before the first read, and a later change shows only once the old description is given up.
 */
#include "engine/core/Format.h"
#include "engine/graphics/GraphicsDevice.h"
#include "game/platform/hardware/CpuInfo.h"
#include "game/platform/hardware/DeviceManager.h"
#include "game/platform/hardware/GpuInfo.h"
#include "game/platform/hardware/ScreenExt.h"
#include "native/chips/Chips.h"
#include "tests/native/desktop/DesktopStage.h"

namespace Corvane::Enterprise::HardwareTest {

using namespace Testing;
using Native::Chips;

/// Two good cores, of which one has a cluster, and two processors whose cores don't exist.
Native::CpuTopology MakeOddChip(std::string name) {
  // The underscored members are places in the other lists. Processor 0 points to the second core
  // and processor 1 to the first, while -1 and 2 lie outside the two cores. Cluster 9 and package
  // name 2 lie outside their lists as well.
  Native::CpuTopology chip{
      .Processors = {{._Core = 1}, {._Core = 0}, {._Core = -1}, {._Core = 2}},
      .Cores = {{.CoreId = 4, ._Cluster = 9, .UArch = Cpu::UArch(0x00300353), .Midr = 0xC10FD034, .Frequency = 1800},
                {.CoreId = 5, ._Cluster = 0, .UArch = Cpu::UArch(0x01000100), .Frequency = 5'000'000'000}},
      .Clusters = {{.ClusterId = 7}},
      .Packages = {{._Name = 0}, {._Name = 2}},
      .PackageNames = {std::move(name)}};
  // The third list is the one read for L2 and the fifth, empty one for L4.
  chip.Caches = {{{{.Size = 1}, {.Size = 2}}, {{.Size = 3}}, {{.Size = 4}, {.Size = 5}}, {{.Size = 6}}, {}}};
  return chip;
}

std::string Describe(const List<ProcessorInfo>& processors) {
  std::string text;
  for (const ProcessorInfo& info : processors) {
    text += Format("{0} {1:X} {2} {3} {4}; ", info._architectureName, info._idRegister, info._maxFrequency,
                   info._coreId, info._clusterId);
  }
  return text;
}

TEST("The device is described once, and an index outside its list means none") {
  RestartOnDesktop(R"({"density": 401.5})");
  Chips::PretendTopology(MakeOddChip("Tiny 900"));
  Chips::PretendGraphicsCores(12);
  DeviceManager manager;
  const Shared<DeviceInfo> info = manager.GetDeviceInfo();

  // Processor 0 takes core id 5 and cluster id 7 from its core, and its frequency of 5,000,000,000
  // needs more than 32 bits. Core 4 exists but its cluster doesn't, so only the last number is -1.
  // Processors without a core give Unknown, zeros and -1.
  CHECK(Describe(info->_processors) ==
        "Dhyana 0 5000000000 5 7; CortexA53 C10FD034 1800 4 -1; Unknown 0 0 -1 -1; Unknown 0 0 -1 -1; ");
  CHECK(info->_socName == "Tiny 900");
  // The number of graphics cores is added to the name; where there are no details, as in the next
  // test, the name stays bare.
  CHECK(info->_graphicsDeviceName == GraphicsDevice::GetName() + " MP12");
  CHECK(info->_openGLExtensions.starts_with("GL_"));
  CHECK((info->_graphicsShaderLevel >= 30 && info->_maximumTextureSize >= 2048));
  CHECK((info->_screenWidth == 1280 && info->_screenHeight == 720 && info->_screenDpi == 401.5));
  // Compares the pointers: the second call gives the same object and no new description.
  CHECK((manager.GetDeviceInfo() == info));
}

TEST("The build for PCs, and a chip that can't be read, give no details") {
  // Two different reasons must give the same result. The first round has a complete chip but the
  // store group for PCs, the second has the ordinary build but an empty chip.
  for (bool isForPcs : {true, false}) {
    RestartOnDesktop(isForPcs ? R"({"storeGroup": "googleplaypc"})" : "{}");
    Chips::PretendTopology(isForPcs ? MakeOddChip("Tiny 900") : Native::CpuTopology());
    Chips::PretendGraphicsCores(isForPcs ? 12 : 0);
    const Shared<DeviceInfo> info = DeviceManager().GetDeviceInfo();
    CHECK((info->_processors.IsEmpty() && info->_socName.empty() && info->_screenDpi == 0));
    CHECK(info->_graphicsDeviceName == GraphicsDevice::GetName());
  }
}

TEST("The processor's description is shared while anybody holds it, with its caches by level") {
  Chips::PretendTopology(MakeOddChip("First"));
  CpuInfo first = CpuUtils::GetCpuInfo();
  Chips::PretendTopology(MakeOddChip("Second"));
  // Joins the description that "first" still holds, so the topology set just before isn't seen
  // yet.
  CpuInfo second = CpuUtils::GetCpuInfo();
  first.Dispose();
  // A second Dispose must not give up another hold. Otherwise the description shared with "second"
  // would go, and the name read below would be "Second".
  first.Dispose();
  CHECK(first.GetCores().IsNull());
  CHECK(CpuInfo().GetName(second.GetPackages()[0]) == "First");
  CHECK(second.GetName(second.GetPackages()[1]) == "");

  const List<Cpu::Cache> level2 = second.GetCaches(Cpu::CacheLevel::L2);
  CHECK((level2.Count() == 2 && level2[0].Size == 4 && level2[1].Size == 5));
  CHECK(second.GetCaches(Cpu::CacheLevel::L4).IsEmpty());
  // The frequency is folded to 32 bits by combining its halves: 1 ^ 4 = 5. That is then combined
  // with Midr times 397.
  CHECK(Cpu::Core{.CoreId = 0, ._Cluster = 0, ._Package = 0, .Midr = 2, .Frequency = 0x1'0000'0004}.GetHashCode() ==
        ((2 * 397) ^ 5));

  // Gives up the last hold, so the next CpuInfo reads the topology again and finds "Second".
  second.Dispose();
  CHECK(CpuInfo().GetName({._Name = 0}) == "Second");
}

TEST("This machine's own processors all belong to a core that counts them") {
  const CpuInfo cpu;
  REQUIRE(cpu.GetValid());
  uint32_t place = 0;
  for (const Cpu::Processor& processor : cpu.GetProcessors()) {
    const Cpu::Core core = cpu.GetCore(processor).value();
    // One comparison checks both ends. A place before ProcessorStart makes the unsigned difference
    // wrap round to a huge number, which is not below the count.
    CHECK(place++ - core.ProcessorStart < core.ProcessorCount);
    CHECK(cpu.GetCluster(core).value().UArch == core.UArch);
  }
}

TEST("The density is the smaller of the phone's two, is asked again only when forced, and may be unknown") {
  CHECK(!ScreenExt::GetScreenDPI(false));

  const auto display = MakeShared<Native::Service>("display");
  Native::Phone::Get().Provide("getWindowManager").DefineConstant("getDefaultDisplay", display);
  Native::Phone::Get().ProvideClass(Native::Phone::DisplayMetricsClass).Define("new", [] {
    return MakeShared<Native::Service>("metrics");
  });
  // The metrics object starts without values and is filled in by this call, so both densities
  // exist only after it.
  display->Define("getMetrics", [](const Shared<Native::Service>& metrics) {
    metrics->DefineConstant("xdpi", 403.4f);
    metrics->DefineConstant("ydpi", 401.5f);
  });
  // The earlier failure is remembered, so the density stays unknown although the display exists by
  // now. Only the forced call asks again, and it takes 401.5 as the smaller of the two.
  CHECK(!ScreenExt::GetRenderDPI(false));
  CHECK(ScreenExt::GetRenderDPI(true) == 401.5f);
  // The widths give 1080 / 1440 = 0.75 and the heights 2850 / 3040 = 0.9375; the result is the
  // smaller.
  CHECK(ScreenExt::GetRenderScale({1080, 2850}, {1440, 3040}) == 0.75f);
}

TEST("Missing OpenGL extensions are reported once") {
  StartPlugins();
  Native::Phone::Get().ProvideClass(Native::Phone::OpenGlInfoClass).DefineConstant("GetExtensions", "");
  // Both calls give the same answer, but only the first may log the error that is expected below.
  CHECK(OpenGlInfo::GetExtensions() == "");
  CHECK(OpenGlInfo::GetExtensions() == "");
  ExpectError("Failed to get OpenGL extensions.");
}

}  // namespace Corvane::Enterprise::HardwareTest
