#pragma once

#include "engine/assets/Asset.h"

namespace Engine {

class PlayableGraph;

/// A moment on a track, of which the receivers of its output are told once each time that playback reaches it. In
/// content it has "at" and may have a "name".
class Marker : public Asset {
 public:
  double GetTime() const { return _at; }

  /// Whether it is also told when playback starts behind it or jumps over it.
  virtual bool IsRetroactive() const { return false; }
  /// Whether playback may be paused here: the frame that reaches it then shows nothing that lies behind it.
  virtual bool CanHalt() const { return false; }
  /// Whether it is looked up by its name, so that no other such marker of the timeline may have the same.
  virtual bool NeedsOwnName() const { return false; }
  /// Comes before the receivers are told.
  virtual void Reached(Ref<PlayableGraph>) {}

  void Read(const JsonValue& json, ContentReader& reader) override;

 private:
  double _at = 0;

  FIELDS(Asset, _at)
};

/// Makes calls in the scene: those of its "do", unless the director has others under the signal's name.
class Signal : public Marker {
 public:
  bool IsRetroactive() const override { return _isRetroactive; }
  void Reached(Ref<PlayableGraph> graph) override;

  void Read(const JsonValue& json, ContentReader& reader) override;

 private:
  JsonValue _do;  // read by each director, as seen from its object
  bool _isRetroactive = false;

  FIELDS(Marker, _do, _isRetroactive)
};

}  // namespace Engine
