#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A configuration item that the content server holds.
struct CdnItemConfiguration {
  Text type;  // also names its cache file
  Text url;
  Text sha;  // SHA-256 in hexadecimal; empty is unchecked

  template <class Json>
  void Members(Json& json) {
    json("t", type)("u", url)("sha", sha);
  }
};

/// The cache file of one such item.
struct CdnConfigurationSaveObject {
  Text Url;
  Text Check;  // SHA-256 of the downloaded bytes, in lower case
  Text Data;
  std::shared_ptr<void> JsonObject;  // the parsed item, only in memory

  template <class Json>
  void Members(Json& json) {
    json("u", Url)("h", Check)("d", Data);
  }
};

}  // namespace Corvane::Enterprise
