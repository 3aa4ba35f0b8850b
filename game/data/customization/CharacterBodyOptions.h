#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "game/data/customization/CharacterSkinPartOption.h"

namespace Corvane::World {

class AudioEventData;
class BodyTypeConfiguration;
class CharacterCatalogEntry;

ENUM(BodyType, Mini, Generic);
FLAGS_ENUM(CharacterBodyHeightFlags, Big = 2, Medium = 4, Small = 8);
FLAGS_ENUM(CharacterBodyShapeFlags, Slim = 16, Average = 32, Chubby = 64, Pregnant = 128);

/// A moment of the characters' animations that makes a sound. It holds no data: others refer to it.
class AnimationClipSfxEvent : public Asset {
  FIELDS(Asset)
};

/// A height of body. Choosing one chooses the character: its rig, its skin and its voice.
class CharacterBodyHeightOption : public CharacterSkinPartOption {
 public:
  /// The sound that this body makes at a moment, instead of the usual one.
  class AnimationClipSfxAudioEventDataPair : public Record {
   public:
    Ref<AnimationClipSfxEvent> GetAnimationClipSfxEvent() const { return _animationClipSfxEvent; }
    Ref<AudioEventData> GetAudioEventData() const { return _audioEventData; }

   private:
    Ref<AnimationClipSfxEvent> _animationClipSfxEvent;
    Ref<AudioEventData> _audioEventData;

    FIELDS(Record, _animationClipSfxEvent, _audioEventData)
  };

  /// The first pair of the event decides, also when it has no sound.
  bool TryGetAnimationClipSfxOverride(Ref<AnimationClipSfxEvent> event, Ref<AudioEventData>& data) const;

  Ref<CharacterCatalogEntry> GetCharacterCatalogEntry() const { return _characterCatalogEntry; }
  BodyType GetBodyType() const { return _bodyType; }
  Ref<BodyTypeConfiguration> GetBodyTypeConfiguration() const { return _bodyTypeConfiguration; }
  CharacterBodyHeightFlags GetBodyHeight() const { return _bodyHeight; }
  AssetReference GetOverrideAnimationControllerReference() const { return _overrideAnimationControllerReference; }
  Ref<AudioEventData> GetPokeSfxOverride() const { return _pokeSfxOverride; }
  float GetTalkbackPitch() const { return _talkbackPitch; }
  bool IsKlwCharacter() const { return _isKlwCharacter; }
  int GetKlwOrder() const { return _klwOrder; }

 private:
  Ref<CharacterCatalogEntry> _characterCatalogEntry;
  BodyType _bodyType = BodyType::Mini;
  Ref<BodyTypeConfiguration> _bodyTypeConfiguration;
  CharacterBodyHeightFlags _bodyHeight = CharacterBodyHeightFlags::Big;
  AssetReference _overrideAnimationControllerReference;
  Ref<AudioEventData> _pokeSfxOverride;
  List<AnimationClipSfxAudioEventDataPair> _animationClipSfxOverrides;
  float _talkbackPitch = 1;
  bool _isKlwCharacter = false;  // one of the lead characters
  int _klwOrder = 0;             // its place among them

  FIELDS(CharacterSkinPartOption, _characterCatalogEntry, _bodyType, _bodyTypeConfiguration, _bodyHeight,
         _overrideAnimationControllerReference, _pokeSfxOverride, _animationClipSfxOverrides, _talkbackPitch,
         _isKlwCharacter, _klwOrder)
};

/// A shape of body.
class CharacterBodyShapeOption : public CharacterSkinPartOption {
 public:
  CharacterBodyShapeFlags GetBodyShape() const { return _bodyShape; }

 private:
  CharacterBodyShapeFlags _bodyShape = CharacterBodyShapeFlags::Average;

  FIELDS(CharacterSkinPartOption, _bodyShape)
};

}  // namespace Corvane::World
