#pragma once

#include <vector>

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class MeshRenderer;
}

namespace Corvane::World {

class CharacterSkinPart;
class CharacterSkinPartComponent;

ENUM(TalkbackIcon, Microphone, RaiseVolume);

/// The mouth of a character that talks back, and the bubble in which it asks to be talked to. The mouth changes by a
/// timer, not by the sound. It lies in the face, so an emoji hides it with the rest.
class CharacterTalkbackComponent : public PropTag {
 public:
  /// A mouth without shapes is reported, and stays as it is.
  void StartTalkingAnimation();
  void StopTalkingAnimation();

  void ShowBubble(TalkbackIcon icon);
  /// Unless it shows the other icon.
  void HideBubble(TalkbackIcon icon);
  void EnableFTUETalkbackEffects(bool dontShowBubble);
  void DisableFTUETalkbackEffects();

 protected:
  void Update() override;

 private:
  Ref<SceneObject> GetIconObject(TalkbackIcon icon) const;
  std::vector<Ref<CharacterSkinPart>> FindMouthShapes() const;
  void ShowNextShape();
  void SetIsTalking(bool isTalking);

  Ref<MeshRenderer> _talkbackMouthRenderer;
  Ref<CharacterSkinPartComponent> _defaultMouth;
  List<Ref<MeshRenderer>> _defaultMouthRenderers;
  float _mouthChangeTime = 0.11f;  // seconds
  Ref<SceneObject> _microphoneBubbleIcon;
  Ref<SceneObject> _raiseVolumeBubbleIcon;
  Ref<TimelineDirector> _characterTalkingVfx;
  Ref<TimelineDirector> _talkbackFTUEVfx;
  Ref<TimelineDirector> _showBubbleTimeline;
  Ref<TimelineDirector> _hideBubbleTimeline;

  std::vector<Ref<CharacterSkinPart>> _currentMouthShapes;  // from closed to wide open
  int _currMeshIndex = 0;
  float _mouthAnimationTimer = 0;
  bool _isTalking = false;
  bool _isBubbleShown = false;

  FIELDS(PropTag, _talkbackMouthRenderer, _defaultMouth, _defaultMouthRenderers, _mouthChangeTime,
         _microphoneBubbleIcon, _raiseVolumeBubbleIcon, _characterTalkingVfx, _talkbackFTUEVfx, _showBubbleTimeline,
         _hideBubbleTimeline)
};

}  // namespace Corvane::World
