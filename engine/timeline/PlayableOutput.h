#pragma once

#include <string>
#include <vector>

#include "engine/timeline/Playable.h"

namespace Engine {

class Marker;
class TrackAsset;

/// Is told of the markers that playback reaches. Each call is a barrier.
class INotificationReceiver {
 public:
  virtual void OnNotify(Ref<Playable> origin, Ref<Marker> marker) = 0;

 protected:
  ~INotificationReceiver() = default;
};

/// Where one track leaves its graph: it draws on one input of a root, and hands that the bound object.
class PlayableOutput : public Object {
 public:
  PlayableOutput(Ref<TrackAsset> track, Ref<Playable> source, int port) : _track(track), _source(source), _port(port) {}

  Ref<TrackAsset> GetTrack() const { return _track; }
  Ref<Object> GetBoundObject() const { return _boundObject; }
  void SetBoundObject(Ref<Object> object) { _boundObject = object; }

  /// A root. Without one the track is silent: it is not evaluated, and its markers are passed over.
  Ref<Playable> GetSource() const { return _source; }
  void SetSource(Ref<Playable> source) { _source = source; }
  /// Which input of the source is the track's.
  int GetPort() const { return _port; }

  /// One that is there already is not added again.
  void AddReceiver(Ref<INotificationReceiver> receiver);
  /// Tells the marker itself, and then the receivers.
  void Notify(Ref<Playable> origin, Ref<Marker> marker);

 private:
  Ref<TrackAsset> _track;
  Ref<Playable> _source;
  int _port;
  Ref<Object> _boundObject;
  std::vector<Ref<INotificationReceiver>> _receivers;
};

}  // namespace Engine
