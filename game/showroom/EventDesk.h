#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/platform/events/BqEvent.h"
#include "game/showroom/FrameworkRoot.h"

namespace Corvane::Showroom {

/// Posts some of the game's analytics events as its screens would, and shows the line that goes to the phone.
class EventDesk : public Component {
 protected:
  void Started() override;

 private:
  void Post(const Enterprise::IBqEvent& event);
  void ShowLine(const std::string& line);
  void ShowActiveGroups();
  int64_t GetRunningMilliseconds() const;

  void TapProp(Ref<Transform> prop);
  void SelectLocation(const std::string& mapId);
  void SelectEmoji(const std::string& emojiId);
  void ClaimGift();
  void SaveRecording();
  /// By a fresh remote configuration.
  void SetAreObjectEventsActive(bool areActive);

  Ref<Label> _line;
  Ref<Toggle> _objectEventsSwitch;

  Ref<FrameworkRoot> _root;
  int _claimedGifts = 0;
  Connection _eventAdded;
  Connection _activeGroupsChanged;

  FIELDS(Component, _line, _objectEventsSwitch)
};

}  // namespace Corvane::Showroom
