#pragma once

#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

struct DiskSavedUserData;
struct FtueData;

/// Knows which first-time tutorials are done and which are due. Its flags are written with the next save.
class FtueManager : public SharedObject {
 public:
  static constexpr const char* TrayAnalyticsAction = "tray";
  static constexpr const char* TrayToCreatorAnalyticsAction = "tray-to-creator";
  static constexpr const char* CreatorAnalyticsAction = "creator";
  static constexpr const char* BuilderAnalyticsAction = "builder";
  static constexpr const char* MapCreatorAnalyticsAction = "map-creator";
  static constexpr const char* TalkbackAnalyticsAction = "talkback";

  explicit FtueManager(Shared<DiskSavedUserData> diskSavedUserData);

  bool IsWorldMapTutorialComplete() const;
  bool IsCharacterTrayTutorialComplete() const;
  bool IsCharacterCreatorTutorialComplete() const;
  bool IsBuilderTutorialComplete() const;
  bool IsTalkbackTutorialComplete() const;
  bool IsNewBuildingsWorldMapTutorialEnabled() const;

  bool ShouldShowCharacterTrayTutorial() const;
  bool ShouldUpdateCanShowCharacterTrayTutorialValue() const;
  /// Counts this frame as play in a location; `newValue` is whether the tray's tutorial may now start.
  void UpdateCanShowCharacterTrayTutorialValue(bool& newValue);
  void ForceEnableCanShowCharacterTrayTutorialValue();
  bool ShouldAutoAddCharacterOnCharacterSelector() const { return !IsCharacterCreatorTutorialComplete(); }
  /// Not saved: the world map greets once a run.
  bool WasWelcomeCharacterShown() const { return _wasWelcomeCharacterShown; }
  void SetWasWelcomeCharacterShown(bool wasShown) { _wasWelcomeCharacterShown = wasShown; }

  void FinishWorldMapTutorial();
  void FinishCharacterTrayTutorial();
  void FinishCharacterCreatorTutorial();
  void FinishBuilderTutorial();
  void FinishTalkbackTutorial();

  static void PostFtueCompleteAnalyticsEvent(const Text& actionId);
  static void PostFtueShowAnalyticsEvent(const Text& actionId);

 private:
  FtueData& GetFlags() const;
  static void Finish(bool& isComplete, const Text& actionId);

  Shared<DiskSavedUserData> _diskSavedUserData;
  float _timeUntilTrayTutorialIsAvailable = 40;  // seconds; every run counts anew
  bool _wasWelcomeCharacterShown = false;
};

}  // namespace Corvane::World
