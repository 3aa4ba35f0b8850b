#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The banner that tells of a changed privacy policy.
struct NotificationBannerConfiguration {
  Text _actionUrl;
  Text _creativeUrl;
  int _displayDuration = 0;
  int64_t _timeStamp = 0;
  bool _forceShow = false;

  template <class Json>
  void Members(Json& json) {
    json("aU", _actionUrl)("cU", _creativeUrl)("dD", _displayDuration)("t", _timeStamp)("fS", _forceShow);
  }
};

}  // namespace Corvane::Enterprise
