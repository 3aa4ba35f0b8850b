#pragma once

#include <vector>

#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// What the phone knows about the application, and does for it.
class AppPlugin {
 public:
  // Asked every time.
  static Text GetUid();
  static Text GetServerBaseUrl();
  static Text GetFormattedCommonQueryParams();
  static Text GetFormattedWebQueryParams();
  static bool IsNetworkAvailable();

  // Asked until the answer is not blank.
  static Text GetAppVersion();
  static Text GetLibraryVersion();
  static Text GetUserAgentName();

  // Asked until there is an answer, be it empty.
  static Text GetAppLanguage();
  static Text GetAppLocale();
  static Text GetCountryCode();

  static void ResolveAndOpenUrl(const Text& url);
  static void ShowNativeSettings();
  /// `what` names one of the phone's own pages.
  static void ShowNativeHtml(const Text& what);
  static void ApplicationQuit();
  static void BeginClearUserDataFlow();
  /// Tells the phone that the user's state was adjusted.
  static void AdjustmentChanged();

  static void Reset();
};

class AudioPlugin {
 public:
  // This platform routes its sound by itself.
  static void ForceToSpeaker() {}
  static void SetCorrectAudioSessionType() {}

  /// 0 when the device is silent.
  static float GetDeviceVolume();

  static bool IsMicrophoneAvailable();
  static int GetMicrophoneSampleRate();
  static void AcquireMicrophone();
  static bool IsMicrophoneAcquired();
  /// Drops what it has heard. False while it is not acquired.
  static bool ResetMicrophoneBuffer();
  /// What it has heard since the last call.
  static std::vector<float> GetMicrophoneData();
};

class RateThisAppPlugin {
 public:
  static void OpenSystemRateThisAppDialog();
};

}  // namespace Corvane::Enterprise
