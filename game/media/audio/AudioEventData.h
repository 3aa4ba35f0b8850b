#pragma once

#include <vector>

#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Curve.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// How the next clip is chosen. The global modes are shared by all instances of an event.
ENUM(EPlayMode, Sequential, Probability, RandomNoRepeat, UserDefined, Custom, RandomNoRepeatGlobal, SequentialGlobal);
/// LoopSingle repeats one clip; LoopCycle joins one chosen clip to the next.
ENUM(ELoopMode, OneShot, LoopSingle, LoopCycle);
ENUM(EPriority, Low, Normal, High, Epic);
/// What happens at an event's instance limit.
ENUM(StealInstance, Dont, StealOldest, StealNewest);

/// A range from which a value is drawn. The limits are for an editor's slider.
struct AudioMinMax : Record {
  AudioMinMax() = default;
  AudioMinMax(float min, float max, float maxLimit = 1) : Min(min), Max(max), MaxLimit(maxLimit) {}

  float Draw() const;

  float Min = 1;
  float Max = 1;
  float MinLimit = 0;
  float MaxLimit = 1;

  FIELDS(Record, Min, Max, MinLimit, MaxLimit)
};

/// Times of fades in seconds, and their curves from progress to volume.
struct AudioEventDataFade : Record {
  AudioMinMax FadeInTime{0, 0, 10};
  AudioMinMax FadeOutTime{0, 0, 10};
  Curve FadeInCurve = Curve::EaseInOut(0, 0, 1, 1);
  Curve FadeOutCurve = Curve::EaseInOut(0, 1, 1, 0);

  FIELDS(Record, FadeInTime, FadeOutTime, FadeInCurve, FadeOutCurve)
};

/// One clip of an event. Times are in seconds.
struct AudioEventDataClip : Record {
  Ref<AudioClip> GetClip() const { return ClipReference; }

  Ref<AudioClip> ClipReference;
  float Delay = 0;
  float Probability = 100;  // a weight among the event's clips
  float Volume = 1;
  float Pitch = 1;
  List<float> StartPoints;
  float LeadInLength = 0;  // in a cycle, the clips overlap by the lead-out of one and the lead-in of the next
  float LeadOutLength = 0;

  FIELDS(Record, ClipReference, Delay, Probability, Volume, Pitch, StartPoints, LeadInLength, LeadOutLength)
};

/// The settings of the sources that play an event.
struct AudioSourceData : Record {
  void ApplyTo(Ref<AudioSource> source) const;

  Ref<AudioMixerGroup> MixerGroup;
  float panStereo = 0;
  float spatialBlend = 0;
  float minDistance = 0;
  float maxDistance = 100;
  AudioRolloffMode rolloffMode = AudioRolloffMode::Linear;

  // Authored only: the mixer is stereo and has no effects.
  bool bypassEffects = false;
  bool bypassListenerEffects = false;
  bool bypassReverbZones = false;
  float dopplerLevel = 0;
  float spread = 0;
  float reverbZoneMix = 0.5f;
  Curve RolloffCurve = Curve::Linear(0, 1, 1, 0);
  Curve ReverbZoneMixCurve = Curve::Constant(0, 1, 1);
  Curve SpatialBlendCurve = Curve::Constant(0, 1, 0);
  Curve SpreadCurve = Curve::Constant(0, 1, 1);

  FIELDS(Record, MixerGroup, panStereo, spatialBlend, minDistance, maxDistance, rolloffMode, bypassEffects,
         bypassListenerEffects, bypassReverbZones, dopplerLevel, spread, reverbZoneMix, RolloffCurve,
         ReverbZoneMixCurve, SpatialBlendCurve, SpreadCurve)
};

/// A line of a custom script: so many choices in one mode, or for ever when negative; for UserDefined the clip.
struct CustomPlayModeEntry : Record {
  EPlayMode PlayMode = EPlayMode::Sequential;
  int Value = 0;

  FIELDS(Record, PlayMode, Value)
};

/// Caps the instances of all events that name it, together.
class AudioGroupData : public Asset {
 public:
  int GetMaxInstances() const { return maxInstances; }

  int maxInstances = 0;

  FIELDS(Asset, maxInstances)
};

/// The definition of a sound of the game: its clips, how they are chosen, looped and faded, and its limits.
class AudioEventData : public Asset {
 public:
  /// Live instances.
  int GetInstanceCounter() const { return InstanceCounterInternal; }

  List<AudioEventDataClip> AudioDefinitions;
  AudioSourceData SourceData;
  EPlayMode PlayMode = EPlayMode::Sequential;
  ELoopMode LoopMode = ELoopMode::OneShot;
  EPriority Priority = EPriority::Normal;
  int InstanceLimit = 0;  // 0 or less: none
  World::StealInstance StealInstance = World::StealInstance::Dont;
  List<CustomPlayModeEntry> CustomPlayModeList;
  /// With an instance limit: no new instance while one has played less than this fraction of its clip.
  float OverlappingLimitRelativeLength = 0;
  AudioMinMax Volume;
  AudioMinMax Pitch;
  AudioEventDataFade FadeInOut;
  AudioEventDataFade CrossFade;  // only its curves count: the times are the clips' leads
  Ref<AudioEventData> Intro;
  Ref<AudioEventData> Outro;
  Ref<AudioGroupData> Group;

  int InstanceCounterInternal = 0;
  std::vector<int> GlobalPlayModeIndexPool;
  int GlobalPlayModeIndex = 0;

  FIELDS(Asset, AudioDefinitions, SourceData, PlayMode, LoopMode, Priority, InstanceLimit, StealInstance,
         CustomPlayModeList, OverlappingLimitRelativeLength, Volume, Pitch, FadeInOut, CrossFade, Intro, Outro, Group)
};

}  // namespace Corvane::World
