/*
 * Carries the image of one news item through JSON under the key "img".
 */
#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// One news item.
struct ManualNewsData {
  Text image;

  template <class Json>
  void Members(Json& json) {
    json("img", image);
  }
};

}  // namespace Corvane::Enterprise
