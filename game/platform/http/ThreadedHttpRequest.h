#pragma once

#include <stop_token>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/device/WebRequest.h"
#include "game/platform/http/HttpCallException.h"

namespace Corvane::Enterprise {

/// One attempt at one request to the backend; make it with MakeShared. It may be made, started and cancelled on any
/// thread, but runs on the main thread, and only there may its task be awaited.
class ThreadedHttpRequest : public SharedObject {
 public:
  /// A longer body is packed, on the thread that sets it.
  static constexpr size_t LongestPlainBody = 200;

  /// With a body it is a POST of JSON, else a GET. Only the whole seconds of the time-out count.
  ThreadedHttpRequest(std::string url, Text userAgentName, TimeSpan timeout, const Text& body);
  virtual ~ThreadedHttpRequest() = default;

  void SetBody(const Text& body);
  bool IsStarted() const { return _isStarted; }

  /// Succeeds when the request is over, in whatever way, unless it was cancelled.
  virtual Task<WebResponse> Start(std::stop_token cancellationToken = {});
  /// Gives the answer's bytes. Fails with HttpCallException when the request did, or the answer is empty.
  virtual Task<std::string> StartCheckResponse(std::stop_token cancellationToken = {});

  /// Unpacked. Throws HttpCallException when nothing was received.
  const std::string& GetResponseData() const;
  /// Empty unless the request has failed.
  const std::string& GetError() const { return _response.Error; }
  const WebHeaders& GetResponseHeaders() const { return _response.Headers; }

 protected:
  /// Unpacks what says that it is packed; what can't be unpacked stays as it is.
  virtual std::string ParseResponseBody(const std::string& responseBody);

 private:
  Task<WebResponse> Run(std::stop_token cancellationToken);
  Task<std::string> RunAndCheck(std::stop_token cancellationToken);
  WebRequestOptions MakeOptions() const;
  void CheckForError() const;

  std::string _url;
  Text _userAgentName;
  TimeSpan _timeout;
  Text _body;
  bool _isBodyCompressed = false;
  bool _isStarted = false;
  WebResponse _response;
  Text _responseData;
};

}  // namespace Corvane::Enterprise
