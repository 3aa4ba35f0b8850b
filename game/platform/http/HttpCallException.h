/*
 * Defines the error for a failed request and a variant that also carries the backend's typed
 * answer and a flag, so that whoever catches it can act on both.
 */
#pragma once

#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

ERROR_KIND(HttpCallException, Error, "The request failed.");

/// The backend has rejected an upload; `Obj` is its answer.
template <class U>
class NotAcceptableHttpCallException : public HttpCallException {
 public:
  // The status becomes the error's message, and the first argument is what IsFromRemoteDevice
  // returns.
  NotAcceptableHttpCallException(bool playedIdConflict, const std::string& status, Shared<U> obj)
      : HttpCallException(status), _isFromRemoteDevice(playedIdConflict), _obj(std::move(obj)) {}

  bool IsFromRemoteDevice() const { return _isFromRemoteDevice; }
  void SetIsFromRemoteDevice(bool isFromRemoteDevice) { _isFromRemoteDevice = isFromRemoteDevice; }
  Shared<U> GetObj() const { return _obj; }
  void SetObj(Shared<U> obj) { _obj = std::move(obj); }

 private:
  bool _isFromRemoteDevice;
  Shared<U> _obj;
};

}  // namespace Corvane::Enterprise
