#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The stored state of one permission.
struct NativePermissionData {
  Text Id;
  int PermissionState = 0;  // the number of a NativePermission::State
  int PermissionRequestsLeft = 0;

  template <class Json>
  void Members(Json& json) {
    json("Id", Id)("PermissionState", PermissionState)("PermissionRequestsLeft", PermissionRequestsLeft);
  }
};

}  // namespace Corvane::Enterprise
