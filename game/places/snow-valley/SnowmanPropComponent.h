#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// On a snowball: three or more on top of one another are a snowman, which answers through its lowest ball. Snowballs
/// are never saved, nor what rests on them, so their surfaces must take nothing else.
class SnowmanPropComponent : public PropTag {
 public:
  static constexpr std::string_view ShowMarker = "Show";
  static constexpr std::string_view HideMarker = "Hide";
  static constexpr std::string_view InitiallyShownMarker = "Show end";
  static constexpr std::string_view InitiallyHiddenMarker = "Hide end";

  static void CreateSnowman(Ref<SnowmanPropComponent> mostBottomPart);
  /// The balls above this one fall off, to the left and to the right in turn.
  void BreakSnowman(bool isInitializing);
  /// BreakSnowman of the lowest ball, if this one is part of a snowman.
  void BreakWholeSnowman();

  void SetPartOnTop(Ref<SnowmanPropComponent> partOnTop) { _partOnTop = partOnTop; }
  void EnableSnowmanParts(bool showSnowman, bool init);
  /// Makes this ball, and those above it, upper parts.
  void EnableSnowmanPartsRecursively();
  void BreakSnowmanRecursively(Vector2 basePosition, int iteration);
  Ref<SnowmanPropComponent> FindMostBottomPartRecursively();
  /// This ball and those above it.
  int GetNumberOfStackedSnowmanComponentsRecursively() const;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { LeavePartBelow(); }

 private:
  static constexpr int LeastParts = 3;

  void OnParentChanged(Ref<PropParent> surface);
  void LeavePartBelow();
  void SetTapsEnabled(bool single, bool severalInARow);

  List<Ref<SceneObject>> _snowmanParts;  // are switched where there is no timeline
  AuthoredEvent<> _onSnowmanPartsEnabled;
  Ref<TimelineDirector> _timelineDirector;  // has the four bookmarks

  Ref<SnowmanPropComponent> _partOnTop;
  Ref<SnowmanPropComponent> _snowmanPropParent;

  FIELDS(PropTag, _snowmanParts, _onSnowmanPartsEnabled, _timelineDirector)
};

}  // namespace Corvane::World
