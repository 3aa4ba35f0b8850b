/*
 * Turns measured statistics into performance records and posts each as an event. Loading,
 * transition and state events share one path: make the record, let Fill set the common fields, add
 * what is special to the event, then create and post it. The device event stands apart, as it
 * describes the hardware and needs neither statistics nor the app info provider.
 */
#include "game/analytics/performance/PerformanceEventSender.h"

#include "engine/device/Machine.h"
#include "game/platform/events/BigQueryEventBuilder.h"
#include "game/platform/events/PerformanceEvents.h"
#include "game/platform/hardware/DeviceManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/serialization/PerformanceRecords.h"
#include "game/util/BuildConfig.h"

namespace Corvane::Enterprise {

// The Add methods here don't ask this themselves; a caller can, to spare itself the measuring.
bool PerformanceEventSender::IsPerformanceGroupEnabled() { return BigQueryEventBuilder::IsGroupActive("performance"); }

// Takes the base record, so it also fills the records derived from it. The provider is used
// without a check and must not be null. Quality is read at this moment, so it is the setting at
// the time of sending, not of measuring.
void PerformanceEventSender::Fill(PerformanceData& data, const PerformanceEventStats& stats) const {
  // A build type that matches no enum name is reported as Release.
  data.BTValue =
      ParseEnum<PerformanceData::BTEnum>(BuildConfig::GetBuildType()).value_or(PerformanceData::BTEnum::Release);
  data.A = stats.Average;
  data.SC = stats.SamplesCount;
  // A single measured time has no median; its average is that one value, so it stands in.
  data.M = stats.Median.value_or(stats.Average);
  data.HLc30 = stats.HitchesLowCutoff30;
  data.HLc70 = stats.HitchesHighCutoff70;
  data.SD = stats.StandardDeviation;
  data.QS = _appInfoProvider->GetCurrentQuality();
  data.OV = Machine::GetOperatingSystem();
  data.DM = Machine::GetModel();
  data.BN = AppPlugin::GetAppVersion();
}

void PerformanceEventSender::AddAppLoadingEvent(const Text& state, const PerformanceEventStats& stats,
                                                bool isFirstSession) const {
  const auto data = MakeShared<AppLoadingPerformanceData>();
  Fill(*data, stats);
  data->IFl = isFirstSession;
  PerformanceAppLoadingTime::Create(state, data).Post();
}

void PerformanceEventSender::AddTransitionEvent(const Text& state, const PerformanceEventStats& stats) const {
  const auto data = MakeShared<PerformanceData>();
  Fill(*data, stats);
  PerformanceTransition::Create(state, data).Post();
}

// The frame statistics go into the common fields, the memory figures into fields that only this
// record has.
void PerformanceEventSender::AddStateEvent(const Text& id, const PerformanceEventStats& fpsStats,
                                           const MemoryStats& memoryStats) const {
  constexpr int64_t Megabyte = 1024 * 1024;
  const auto data = MakeShared<StatePerformanceData>();
  Fill(*data, fpsStats);
  // Integer division drops the fraction: 1572864 bytes, one and a half megabytes, are sent as 1.
  data->RSs = memoryStats.RealMemory / Megabyte;
  data->VSs = memoryStats.VirtualMemory / Megabyte;
  data->SFm = memoryStats.SystemFreeMemory / Megabyte;
  // Sent in kilobytes, unlike the sizes above. The -1 is kept apart because -1 / 1024 is 0 in
  // integers, which would read as no swapping at all.
  data->SWi = memoryStats.SwapIn == -1 ? -1 : memoryStats.SwapIn / 1024;
  PerformanceState::Create(id, data).Post();
}

void PerformanceEventSender::AddDeviceInfoEvent(const DeviceInfo& deviceInfo) {
  List<Shared<ProcessorInfoData>> processors;
  for (const ProcessorInfo& core : deviceInfo._processors) {
    // The values are matched by position, so their order must follow the fields of
    // ProcessorInfoData.
    processors.Add(MakeShared<ProcessorInfoData>(ProcessorInfoData{core._architectureName, core._idRegister,
                                                                   core._maxFrequency, core._coreId, core._clusterId}));
  }

  // Designated initializers must stand in the order in which the struct declares its fields, so a
  // new field has to go in at its declared place.
  const DeviceInfoData data = {
      .DM = deviceInfo._deviceModel,
      .SW = deviceInfo._screenWidth,
      .SH = deviceInfo._screenHeight,
      .SDp = deviceInfo._screenDpi,
      .PT = deviceInfo._processorType,
      .PC = deviceInfo._cpuCoreCount,
      .PF = deviceInfo._cpuFrequency,
      .SMs = deviceInfo._totalMemory,
      .GDn = deviceInfo._graphicsDeviceName,
      .GDv = deviceInfo._graphicsDeviceVersion,
      .GDt = deviceInfo._graphicsDeviceType,
      .GMs = deviceInfo._graphicsMemory,
      .GMt = deviceInfo._isRenderingMultiThreaded,
      .GSl = deviceInfo._graphicsShaderLevel,
      .MTs = deviceInfo._maximumTextureSize,
      .SI = deviceInfo._supportInstancing,
      .WS = deviceInfo._wordSize,
      .SOc = deviceInfo._socName,
      .PA = processors,
      .GLe = deviceInfo._openGLExtensions,
  };
  PerformanceDeviceInfo::Create(MakeShared<DeviceInfoData>(data)).Post();
}

}  // namespace Corvane::Enterprise
