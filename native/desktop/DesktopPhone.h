#pragma once

#include <filesystem>

#include "native/Phone.h"
#include "native/desktop/DesktopAds.h"
#include "native/desktop/DesktopConsents.h"
#include "native/desktop/DesktopGallery.h"
#include "native/desktop/DesktopMicrophone.h"
#include "native/desktop/DesktopOpener.h"
#include "native/desktop/DesktopPreferences.h"
#include "native/desktop/DesktopReports.h"
#include "native/desktop/DesktopStore.h"
#include "native/desktop/PhoneSettings.h"

namespace Native {

class PhoneLoadingScreen;

/// Stands for the phone on a desktop. What it keeps lies in `phone/` of the persistent folder.
class DesktopPhone : public Phone {
 public:
  /// Read whenever they matter, so they may change while the game runs.
  PhoneSettings Settings;
  /// What the phone remembers for itself: orders, permissions, the last remote configuration.
  PreferenceFile Memory;

  explicit DesktopPhone(PhoneSettings settings);
  ~DesktopPhone() override;

  /// Installs one with the shipped settings, changed by the file of `--phone`. Throws when the disk doesn't let all be
  /// read that is stored: it may be a whole world.
  static void Start(std::string appVersion);
  /// False without a window, and while a script plays.
  static bool HasHands();
  static std::filesystem::path GetFolder();

  DesktopStore& GetStore() { return _store; }
  const DesktopConsents& GetConsents() const { return _consents; }
  const DesktopMicrophone& GetMicrophone() const { return _microphone; }
  /// Into the phone's language, where `content/phone/words.json` has it.
  std::string Translate(const std::string& english) const;
  void SendFlag(std::string receiver, bool flag) { Send(std::move(receiver), flag ? "true" : "false"); }
  /// Sends the fresh remote configuration and keeps it, if there is one and the machine does not pretend to be offline.
  void DownloadConfiguration();

 protected:
  void EndFrame() override;

 private:
  static Shared<DesktopPhone> ReadPatiently(const PhoneSettings& settings);
  void WriteNow();
  void ClearUserDataIfAsked();

  // In DesktopPhone.Services.cpp.
  void DefineAppFacts();
  void DefineDisplay();
  void DefineRemoteConfiguration();
  void DefineLoadingScreen();
  void DefinePages();
  void DefineAbsentServices();
  Text GetUid();
  Ref<PhoneLoadingScreen> ShowLoadingScreen();
  Task<> ShowPostLoadingDialog();
  Task<> AskToClearUserData();

  DesktopPreferences _preferences;
  DesktopReports _reports;
  DesktopOpener _opener;
  DesktopGallery _gallery{*this, _opener};
  DesktopStore _store;
  DesktopAds _ads;
  DesktopConsents _consents;
  Service& _audio = Provide("getAudioManager");
  DesktopMicrophone _microphone{*this, _audio};

  Ref<PhoneLoadingScreen> _loadingScreen;
  bool _isPostLoadingDialogOpen = false;
  Connection _suspending;
  Connection _quitting;
};

}  // namespace Native
