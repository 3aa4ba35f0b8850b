/*
 * Fills three developer menu pages: general switches with crash buttons, facts about the
 * application, and facts about the device. Build lays out the controls, and their callbacks run
 * later, when somebody uses them. The application page keeps two labels and writes new values into
 * them at each Update. The device page keeps no labels: a looping timer asks for a rebuild, and
 * Build reads the facts again. Small helpers turn bytes and hertz into text.
 */
#include "game/devmenu/pages/AppPages.h"

#include <cxxabi.h>
#include <malloc.h>

#include <csignal>
#include <cstdlib>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Application.h"
#include "engine/device/Clipboard.h"
#include "engine/device/Machine.h"
#include "engine/device/Window.h"
#include "engine/graphics/GraphicsDevice.h"
#include "engine/ui/controls/PointerEvents.h"
#include "game/analytics/performance/MemoryUtils.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/framework/FloatingText.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/platform/hardware/CpuInfo.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/ExceptionHandlingPlugin.h"
#include "game/platform/support/BuildInfo.h"
#include "game/platform/timing/AppSession.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {
namespace {

constexpr float SoundFade = 0.3f;            // seconds
constexpr float DeviceFactsInterval = 0.5f;  // seconds
constexpr float UsualDpi = 250;

Ref<WorldAudioManager> GetSound() { return PresentationSystem::Instance()->GetWorldAudioManager(); }
Shared<AppSession> GetSession() { return ManagerSystem::Instance()->GetAppSession(); }

// A target of zero or less counts as no target, and the display's refresh rate stands in for it:
// -1 on a 60 Hz display gives 60. The cast drops any fraction, so 59.94 becomes 59.
int GetFrameRateInForce() {
  const int wanted = Application::GetTargetFrameRate();
  return wanted > 0 ? wanted : static_cast<int>(Window::GetRefreshRate());
}

// Divides by 2^20, so 1,572,864 bytes read "1.50MB". The shift makes an integer, but bytes is a
// double, so the fraction survives.
Text ToMegabytes(double bytes) { return Format("{0:F2}MB", bytes / (1 << 20)); }
// Whole-number division drops what is below a megahertz: 1,804,800,000 reads "1804MHz".
Text ToMegahertz(uint64_t hertz) { return Format("{0}MHz", hertz / 1'000'000); }

}  // namespace

// General

void GeneralPage::Build() {
  AddPage(MakeShared<AppInfoPage>("App Info"));
  AddPage(MakeShared<DeviceInfoPage>("Device Info"));
  AddFloatSlider("Game Speed", 1, 0, 20, 2, SliderCallbackMode::OnChange, &Clock::SetTimeScale);
  // The rate in force when the page is built is both the start and the upper end, so the slider
  // can only lower it. The lower end of 1 keeps out zero, which GetFrameRateInForce would take for
  // no target.
  AddIntSlider("FPS Limit", GetFrameRateInForce(), 1, GetFrameRateInForce(), SliderCallbackMode::OnRelease,
               &Application::SetTargetFrameRate);
  AddIntSlider("Drag Threshold", PointerEvents::GetDragThreshold(), 10, 100, SliderCallbackMode::OnRelease,
               &PointerEvents::SetDragThreshold);
  AddButton("Native Settings", &AppPlugin::ShowNativeSettings);
  AddCrashButtons();
  AddButton("Unload Unused Assets", [] { Application::ReleaseUnreferencedAssets(); });
  AddButton("Force GC", &GeneralPage::ForceGarbageCollection);
  // The mixer takes both switches in one call. Each toggle therefore asks for the other's state
  // when it is flipped; a value captured during Build could undo a later change of the other one.
  AddToggle("Music Enabled", GetSound()->GetMusicEnabled(),
            [](bool isOn) { GetSound()->SetMixerSnapshot(isOn, GetSound()->GetSfxEnabled(), SoundFade); });
  AddToggle("SFX Enabled", GetSound()->GetSfxEnabled(),
            [](bool isOn) { GetSound()->SetMixerSnapshot(GetSound()->GetMusicEnabled(), isOn, SoundFade); });
  AddButton("Reset and Quit", &GeneralPage::ResetAndQuit);
}

/// For trying the crash reports: all but the first end the process at once.
void GeneralPage::AddCrashButtons() {
  AddButton("Force crateforge exception crash", [] { throw InvalidOperationError("Forced crash from DEV menu"); });
  AddCrashButton("abort", [] { std::abort(); });
  AddCrashButton("runtime abort", [] { std::terminate(); });
  AddCrashButton("access violation", [] { std::raise(SIGSEGV); });
  AddCrashButton("fatal error", [] { std::raise(SIGILL); });
  AddCrashButton("pure virtual function", [] { __cxxabiv1::__cxa_pure_virtual(); });
}

// The kind goes into both the button's label and the reported name: "abort" gives "Force
// crateforge abort crash". The lambda copies the name and the function pointer, because both
// locals are gone by the time of the press. A plain function pointer also means that the callers'
// lambdas can't capture anything.
void GeneralPage::AddCrashButton(const std::string& kind, void (*endProcess)()) {
  const std::string name = "Force crateforge " + kind + " crash";
  AddButton(name, [=] {
    ExceptionHandlingPlugin::DispatchFatalException(name, "");  // nobody is left to write it afterwards
    endProcess();
  });
}

/// Nothing here waits for a collector, but the allocator keeps what was freed.
void GeneralPage::ForceGarbageCollection() { malloc_trim(0); }

// The reset comes before Quit, so that it doesn't depend on how much still runs once the program
// is closing.
void GeneralPage::ResetAndQuit() {
  ManagerSystem::Instance()->GetPersistentDataManager()->ResetAllPreferences();
  Application::Quit();
}

// The application

void AppInfoPage::Build() {
  AddLabel("App version", AppPlugin::GetAppVersion().ToString() + (BuildConfig::IsProd ? " prod" : " devel"));
  AddLabel("Uid", AppPlugin::GetUid());
  AddButton("Copy uid", [] {
    Clipboard::SetText(AppPlugin::GetUid().ToString());
    DeveloperMenuComponent::Instance()->GetFloatingTextComponent()->DisplayText("Uid copied!");
  });
  // Both labels start without a value and are filled by the Update call below, so the page doesn't
  // show blanks until the menu's next update. That call has to stay after both assignments, since
  // Update uses the two labels without checking them.
  _sessionIdLabel = AddLabel("Session ID", nullptr);
  _currentSessionDuration = AddLabel("Current session duration", nullptr);
  Update();
  AddButton("Begin New Session", [this] {
    GetSession()->DbgForceNewSession(true);
    RequestRebuild();
  });
  AddLabel("Native library version", AppPlugin::GetLibraryVersion());
  AddHeader();
  AddLabel("Country code", AppPlugin::GetCountryCode());
  AddLabel("App language", AppPlugin::GetAppLanguage());
  AddLabel("App locale", AppPlugin::GetAppLocale());
}

// Needs Build to have run, as the labels are null before that. Only these two values are
// refreshed; the others on the page stay as they were when it was built.
void AppInfoPage::Update() {
  _sessionIdLabel->SetValue(std::to_string(GetSession()->GetSessionId()));
  _currentSessionDuration->SetValue(Format("{0}", GetSession()->GetCurrentSessionRunningDuration().GetTotalSeconds()));
}

// The device

DeviceInfoPage::DeviceInfoPage(std::string name) : DeveloperMenuPage(std::move(name)) {
  // The timer only requests a rebuild. The values themselves are read in Build, so a new fact
  // added there is kept fresh without further work.
  _timer.OnComplete.Add(this, [this] { RequestRebuild(); }).Keep();
  _timer.Start(DeviceFactsInterval, /*loop=*/true);
}

// Unscaled time keeps the refresh independent of the "Game Speed" slider. With scaled time, a
// speed of 0 would stop it, and a speed of 20 would bring the half second down to 0.025 seconds.
void DeviceInfoPage::Update() { _timer.Update(Clock::GetUnscaledDeltaTime()); }

void DeviceInfoPage::Build() {
  AddLabel("Operating system", Machine::GetOperatingSystem());
  AddLabel("Device name", Machine::GetName());
  AddLabel("Device model", Machine::GetModel());
  AddScreen();
  AddGraphics();
  DumpCpuInfo();
  AddMemory();
  AddButton("Log all OS installed font names", nullptr);
}

void DeviceInfoPage::AddScreen() {
  const int width = Window::GetWidth();
  const int height = Window::GetHeight();
  AddLabel("Screen DPI", Format("{0}", World::DeviceInfo::GetScreenDPI(UsualDpi)));
  AddLabel("Render DPI", Format("{0}", World::DeviceInfo::GetRenderDPI(UsualDpi)));
  AddLabel("Screen original resolution", Format("{0} x {1}", Window::GetDisplaySize().x, Window::GetDisplaySize().y));
  AddLabel("Screen resolution", Format("{0} x {1} @ {2}Hz", width, height, Window::GetRefreshRate()));
  // Multiplies before dividing, since these are whole numbers: 1080 x 2400 gives 21600 / 1080 =
  // 20, shown as "20 : 9". Dividing first would give 2 * 9 = 18. A remainder is dropped, so 1080 x
  // 2340 shows 19 rather than 19.5.
  AddLabel("Screen aspect ratio", Format("{0} : 9", height * 9 / width));
}

void DeviceInfoPage::AddGraphics() {
  AddHeader("GPU");
  AddLabel("Graphics device name", GraphicsDevice::GetName());
  AddLabel("Graphics device type", GraphicsDevice::GetType());
  AddLabel("Graphics device version", GraphicsDevice::GetVersion());
  AddLabel("Graphics device vendor", GraphicsDevice::GetVendor());
  AddLabel("Graphics shader level", std::to_string(GraphicsDevice::GetShaderLevel()));
}

void DeviceInfoPage::DumpCpuInfo() {
  const CpuInfo cpu = CpuUtils::GetCpuInfo();
  // The packages are asked for only when the information is valid, and First is called below only
  // when there is one.
  const bool hasPackage = cpu.GetValid() && !cpu.GetPackages().IsEmpty();
  AddHeader("CPU");
  AddLabel("CPU name", hasPackage ? cpu.GetName(cpu.GetPackages().First()) : "Unknown CPU");
  // Without valid information the page shows just "Unknown CPU" and leaves out the clusters.
  if (!cpu.GetValid()) return;

  const List<Cpu::Core> cores = cpu.GetCores();
  for (const Cpu::Cluster& cluster : cpu.GetClusters()) {
    const uint32_t id = cluster.ClusterId;
    AddLabel(Format("Cluster {0} arch", id), ToString(cluster.UArch));
    AddLabel(Format("Cluster {0} core count", id), std::to_string(cluster.CoreCount));
    AddLabel(Format("Cluster {0} frequency", id), ToMegahertz(cluster.Frequency));
    // The cores of all clusters lie in one list, and a cluster names its part by first index and
    // count. With CoreStart 4 and CoreCount 4 this reads entries 4 to 7. The label shows the
    // core's own id, not its place in the list.
    for (uint32_t i = 0; i < cluster.CoreCount; ++i) {
      const Cpu::Core& core = cores[static_cast<int>(cluster.CoreStart + i)];
      AddLabel(Format("Cluster {0} core {1} frequency", id, core.CoreId), ToMegahertz(core.Frequency));
    }
  }
}

void DeviceInfoPage::AddMemory() {
  const ProcessMemoryInfo process = MemoryUtils::GetProcessMemoryInfo(false);
  const Machine::HeapSize heap = Machine::GetHeapSize();
  const size_t textures = GraphicsDevice::GetTextureMemory();
  AddHeader("Memory");
  // Printed without conversion, so the value has to come in megabytes already, unlike the byte
  // counts below.
  AddLabel("Total available memory (RAM)", Format("{0}MB", Machine::GetMemorySize()));
  AddLabel("Real memory usage", ToMegabytes(process.RealMemorySize));
  AddLabel("Virtual memory usage", ToMegabytes(process.VirtualMemorySize));
  AddLabel("Total memory reserved by crateforge", ToMegabytes(heap.Reserved));
  AddLabel("Total memory allocated by crateforge", ToMegabytes(heap.Allocated));
  AddLabel("System memory used by crateforge", ToMegabytes(process.ResidentMemorySize));
  // The texture memory is taken as separate from the heap and added to it. With 300MB allocated
  // and 200MB of textures the label reads "500.00MB".
  AddLabel("Memory used by crateforge, with textures", ToMegabytes(heap.Allocated + textures));
  AddLabel("Memory reserved by crateforge, with textures", ToMegabytes(heap.Reserved + textures));
  AddLabel("Memory reserved by crateforge for textures", ToMegabytes(textures));
}

}  // namespace Corvane::World
