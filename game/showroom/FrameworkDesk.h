#pragma once

#include "engine/assets/TextAsset.h"
#include "engine/core/Event.h"
#include "game/showroom/FactCard.h"
#include "game/showroom/FrameworkRoot.h"

namespace Corvane::Showroom {

/// Shows what the framework's services know, and lets a finger do to them what the phone and the game would.
class FrameworkDesk : public Component {
 protected:
  void Started() override;
  void Update() override;

 private:
  void ShowSession();
  void ShowTimes();
  void ShowUser();
  void ShowConfiguration();
  void ShowPermissions();
  void ShowDevice();
  void ShowAddresses();
  void CountDownload();

  /// The clock jumps, as if the application had slept so long.
  void Pause(float seconds);
  void SaveUser();
  void SendConfiguration();
  void SendBrokenConfiguration();
  void AskForMicrophone();
  void AskForGallery();
  void OpenSupport();

  Ref<FactCard> _session;
  Ref<FactCard> _times;
  Ref<FactCard> _user;
  Ref<FactCard> _configuration;
  Ref<FactCard> _permissions;
  Ref<FactCard> _device;
  Ref<FactCard> _addresses;
  Ref<TextAsset> _freshConfiguration;

  Ref<FrameworkRoot> _root;
  Shared<Enterprise::CommonBackendConfiguration> _shownConfiguration;
  int _goodDownloads = 0;
  int _brokenDownloads = 0;
  Connection _downloaded;

  FIELDS(Component, _session, _times, _user, _configuration, _permissions, _device, _addresses, _freshConfiguration)
};

}  // namespace Corvane::Showroom
