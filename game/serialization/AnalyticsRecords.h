#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// One analytics event.
struct BigQueryEventData {
  Text GroupId;
  Text EventId;
  std::optional<int64_t> Elapsedtime;
  Text P1;
  Text P2;
  std::optional<int64_t> P3;
  std::optional<int64_t> P4;
  Text P5;
  Text Data;               // the custom data, as JSON
  int Wifi = 0;            // 0 no network, 1 the carrier's, 2 a local one
  int64_t Timestamp = 0;   // Unix milliseconds
  int TimezomeOffset = 0;  // milliseconds
  bool OnDemand = false;   // sent only while its group is active
  bool Immediate = false;

  template <class Json>
  void Members(Json& json) {
    json("gid", GroupId)("eid", EventId)("res", Elapsedtime)("p1", P1)("p2", P2)("p3", P3)("p4", P4)("p5", P5);
    json("data", Data)("wifi", Wifi)("rts", Timestamp)("rtzo", TimezomeOffset)("oDE", OnDemand);
    json("immediate", Immediate);
  }
};

/// Custom data of the events of master pop-ups.
struct MplData {
  Text FromStateName;
  Text ToStateName;

  template <class Json>
  void Members(Json& json) {
    json("fromStateName", FromStateName)("toStateName", ToStateName);
  }
};

/// Custom data of the events of the game wall.
struct GameWallBqData {
  Text CategoryId;
  Text CategoryTitle;
  Text TagId;
  Text TitleId;
  Text CpOfferType;

  template <class Json>
  void Members(Json& json) {
    json("categoryId", CategoryId)("categoryTitle", CategoryTitle)("tagId", TagId)("titleId", TitleId);
    json("cpOfferType", CpOfferType);
  }
};

/// Custom data of the error event.
struct ErrorData {
  Text ErrorString;

  template <class Json>
  void Members(Json& json) {
    json("errorString", ErrorString);
  }
};

}  // namespace Corvane::Enterprise
