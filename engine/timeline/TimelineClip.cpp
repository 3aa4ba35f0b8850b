/*
 * Works out when a clip plays, how strongly, and at which time of its own. Read takes its timing
 * and its asset, Place fixes start and end, and Meet then settles the border with the next clip.
 * SampleAt relies on the results of both.
 */
#include "engine/timeline/TimelineClip.h"

#include <algorithm>

#include "engine/math/Math.h"
#include "engine/timeline/TimelineAsset.h"

namespace Engine {

// Makes 0.1 + 0.2 equal to 0.3, which the comparisons of starts and ends below rely on.
double RoundTime(double seconds) { return std::round(seconds * 1e6) / 1e6; }

void TimelineClip::Read(const JsonValue& json, ContentReader& reader, const Type* usualAsset) {
  JsonValue timing = JsonValue::MakeObject();
  JsonValue asset = JsonValue::MakeObject();
  // Keys that are fields of the clip set its timing; all others go to the asset, which also judges
  // them.
  for (const auto& [key, value] : json.Entries()) {
    (TypeOf<TimelineClip>().FindField(*this, key) ? timing : asset).Set(key, value);
  }
  reader.ReadFields(*this, timing);
  _asset = ReadPart<PlayableAsset>(asset, reader, usualAsset);
  // Must follow the reading of the asset, which knows the default, and precede the check of
  // extrapolation below.
  if (!_after) _after = _asset->GetUsualAfter();

  if (_at && *_at < 0) throw ContentError("A time can't be negative.", "at");
  // Rounded first, since a length of 0.0000004 would end up as 0.
  if (_for && RoundTime(*_for) <= 0) throw ContentError("A clip must take some time.", "for");
  const bool extrapolates = _before != ClipExtrapolation::None || _after != ClipExtrapolation::None;
  if (extrapolates && !_asset->CanExtrapolate()) throw ContentError("This clip has no \"before\" and \"after\".");
  const bool eases = _easeIn != 0 || _easeOut != 0;
  if (eases && !_asset->CanEase()) throw ContentError("This clip is eased by its curve, and has no weight to ease.");
}

void TimelineClip::Place(double endOfPrevious) {
  _start = RoundTime(_at.value_or(endOfPrevious));
  _end = RoundTime(_start + (_for ? *_for : _asset->GetNaturalDuration()));
  // Extrapolation reaches without limit until Meet cuts it at a neighbour.
  _activeFrom = _before == ClipExtrapolation::None ? _start : -Infinity;
  _activeUntil = _after == ClipExtrapolation::None ? _end : Infinity;
}

void TimelineClip::Meet(TimelineClip& next) {
  // In a gap the earlier clip goes first. If it ends at 2 and the next starts at 5, an "after"
  // fills 2 to 5; without one, the "before" of the next may.
  _activeUntil = std::min(_activeUntil, std::max(_end, next._start));
  next._activeFrom = std::max(next._activeFrom, std::min(_activeUntil, next._start));
  // Clips from 0 to 4 and from 3 to 6 both ease for 1 second, whatever was authored. A clip that
  // ends within the earlier one changes no easing.
  if (next._start < _end && _end <= next._end) _easeOut = next._easeIn = _end - next._start;
}

TimelineClip::Sample TimelineClip::SampleAt(double time, bool isEndOfTimeline) const {
  const double inside = std::clamp(time - _start, 0.0, GetDuration());
  // The end is left out so that of two clips that touch only the later one is active; at the end
  // of the timeline none follows, and the last picture must stay.
  const bool isActive = time >= _activeFrom && (time < _activeUntil || (isEndOfTimeline && time == _activeUntil));
  if (!isActive) return {inside, 0, false};

  float weight = 1;
  // Since the inner time is clamped, a clip that eases out keeps weight 0 after its end, even if
  // it extrapolates.
  if (_easeIn > 0) weight *= SmoothStep(0, 1, static_cast<float>(inside / _easeIn));
  if (_easeOut > 0) weight *= SmoothStep(0, 1, static_cast<float>((GetDuration() - inside) / _easeOut));
  return {time < _start || time > _end ? Extrapolate(time - _start) : inside, weight, true};
}

// Time counts from the clip's start. With a duration of 2, a time of 2.5 gives 0.5 for Loop and
// 1.5 for PingPong; -0.5 gives 1.5 and 0.5, as floor rounds down below zero too.
double TimelineClip::Extrapolate(double time) const {
  const double duration = GetDuration();
  const auto wrapped = [time](double length) { return time - std::floor(time / length) * length; };
  switch (time < 0 ? _before : GetAfter()) {
    case ClipExtrapolation::Loop:
      return wrapped(duration);
    case ClipExtrapolation::PingPong:
      return duration - std::abs(wrapped(2 * duration) - duration);
    case ClipExtrapolation::Continue:
      return time;
    default:
      return std::clamp(time, 0.0, duration);
  }
}

REGISTER(PlayableAsset)
REGISTER(TimelineClip)

}  // namespace Engine
