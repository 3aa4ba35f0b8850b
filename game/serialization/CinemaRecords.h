/*
 * Holds the JSON records of a video gallery with a top, a left and a right slot. The server's
 * record offers a list of videos for each slot, the local record keeps one chosen video per slot
 * with its index, and a third record keeps a watched flag per slot. Each Members method names a
 * record's keys, and the Json object passed in decides what is done with the fields. The keys are
 * the data format, so a field can be renamed freely but a changed key no longer matches existing
 * data.
 */
#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

ENUM(VideoGallerySource, Button, DreamBubble, HowToPlay, Cinema);
ENUM(CinemaVideoPlacement, Top, Left, Right);

/// One video of the gallery.
struct CinemaVideoConfiguration {
  Text _videoId;
  Text _previewUrl;
  int _videoLengthInSeconds = 0;

  template <class Json>
  void Members(Json& json) {
    json("vI", _videoId)("vTU", _previewUrl)("vDIS", _videoLengthInSeconds);
  }
};

/// The videos that the server offers for the gallery's three slots.
struct CinemaBackendConfiguration {
  List<Shared<CinemaVideoConfiguration>> _topAvailableVideoConfigurations = nullptr;
  List<Shared<CinemaVideoConfiguration>> _leftAvailableVideoConfigurations = nullptr;
  List<Shared<CinemaVideoConfiguration>> _rightAvailableVideoConfigurations = nullptr;
  Text _topPlayerId;
  Text _bottomLeftPlayerId;
  Text _bottomRightPlayerId;
  int _videoRewardTimeInSeconds = 0;

  template <class Json>
  void Members(Json& json) {
    // The server's keys speak of bottom left and bottom right: bLV fills the left list and bRPI
    // the right player.
    json("tV", _topAvailableVideoConfigurations)("bLV", _leftAvailableVideoConfigurations);
    json("bRV", _rightAvailableVideoConfigurations)("tPI", _topPlayerId)("bLPI", _bottomLeftPlayerId);
    json("bRPI", _bottomRightPlayerId)("vRT", _videoRewardTimeInSeconds);
  }
};

/// The video chosen for each slot, and its index in the list or -1.
struct CinemaLocalConfiguration {
  Shared<CinemaVideoConfiguration> _topVideoConfiguration;
  Shared<CinemaVideoConfiguration> _leftVideoConfiguration;
  Shared<CinemaVideoConfiguration> _rightVideoConfiguration;
  int _topIndex = -1;
  int _leftIndex = -1;
  int _rightIndex = -1;
  Text _topPlayerId;
  Text _leftPlayerId;
  Text _rightPlayerId;
  Text _videoGalleryUrl;
  // Starts at 30, whereas the server's record starts at 0, so a 0 there may only mean that the
  // server sent no value.
  int _videoRewardTimeInSeconds = 30;
  DateTime _lastOpenDay;  // the minimum: never

  template <class Json>
  void Members(Json& json) {
    // Comes first so that the date format is already chosen when lod, the only date here, is
    // reached at the end.
    json.BinaryDates();
    json("topVc", _topVideoConfiguration)("leftVc", _leftVideoConfiguration)("rightVc", _rightVideoConfiguration);
    json("topIdx", _topIndex)("leftIdx", _leftIndex)("rightIdx", _rightIndex)("topPid", _topPlayerId);
    json("leftPid", _leftPlayerId)("rightPid", _rightPlayerId)("vgu", _videoGalleryUrl);
    json("vRT", _videoRewardTimeInSeconds)("lod", _lastOpenDay);
  }
};

/// Which of the chosen videos have been watched.
struct CinemaWatchedVideoData {
  bool _topWatched = false;
  bool _leftWatched = false;
  bool _rightWatched = false;

  template <class Json>
  void Members(Json& json) {
    json("topWatched", _topWatched)("leftWatched", _leftWatched)("rightWatched", _rightWatched);
  }
};

/// The gallery's message that a full-screen video has closed.
struct FullScreenVideoCloseData {
  int _totalVideoPlayTime = 0;
  int _uniqueSeconds = 0;
  Text _exitReason;

  template <class Json>
  void Members(Json& json) {
    json("totalVideoPlayTime", _totalVideoPlayTime)("uniqueVideoSecondsPlayed", _uniqueSeconds);
    json("exitReason", _exitReason);
  }
};

}  // namespace Corvane::Enterprise
