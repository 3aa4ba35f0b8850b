/*
 * Holds the record of one permission: a new one starts unchecked with its full number of requests,
 * and a stored one replaces it whole if the ids agree.
 */
#include "game/platform/permissions/NativePermission.h"

#include "engine/core/Format.h"

namespace Corvane::Enterprise {

NativePermission::NativePermission(const std::string& id, int maxRequests)
    : _data{id, static_cast<int>(State::Check), maxRequests} {}

void NativePermission::FillData(const NativePermissionData& data) {
  if (data.Id != _data.Id) {
    throw ArgumentError(
        Format("Permission ID's don't match! ID = {0}, Parameter permission ID = {1}", _data.Id, data.Id));
  }
  // The stored count replaces the constructor's maxRequests too, so requests used in earlier runs
  // stay used.
  _data = data;
}

std::string NativePermission::ToString() const {
  return Format("NativePermission(Id: {0}, State: {1}, Requests left: {2})", _data.Id, GetState(),
                _data.PermissionRequestsLeft);
}

}  // namespace Corvane::Enterprise
