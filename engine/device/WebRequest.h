#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Task.h"
#include "engine/core/Text.h"

namespace Engine {

/// ProtocolError is a status of 400 or more; DataProcessingError a file that could not be written, or a body that is
/// too large to keep.
ENUM(WebResult, InProgress, Success, ConnectionError, ProtocolError, DataProcessingError);

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebRequestOptions {
  std::string Url;                  // http or https; redirections are followed
  std::optional<std::string> Body;  // with one the request is a POST, else a GET
  WebHeaders Headers;
  double Timeout = 0;            // seconds on the wall clock for the whole request; 0 for none
  std::filesystem::path SaveAs;  // if set, a successful answer replaces this file, whole or not at all
};

struct WebResponse {
  static constexpr size_t LargestBody = 64 << 20;  // bytes; a file may have more

  WebResult Result = WebResult::InProgress;
  int Status = 0;     // 0 when no server answered
  std::string Error;  // empty unless the request failed
  WebHeaders Headers;
  std::string Body;  // as it was sent, not unpacked; empty when it went to a file

  /// The name may be in any case.
  Text FindHeader(std::string_view name) const;
};

class WebTransfer;

/// One exchange with a server, which starts when it is made and is aborted when it is destroyed. It belongs to the
/// main thread and never makes it wait; it is background work, so its end is told at the beginning of a frame.
class WebRequest {
 public:
  /// Throws ArgumentError when a header holds a line break. All else that goes wrong is told by the response.
  explicit WebRequest(WebRequestOptions options);
  ~WebRequest();
  WebRequest(const WebRequest&) = delete;
  WebRequest& operator=(const WebRequest&) = delete;

  const std::string& GetUrl() const;

  bool IsDone() const { return GetResponse().Result != WebResult::InProgress; }
  /// Succeeds when the request is done, in whatever way.
  Task<> GetTask() const;
  /// Blank until the request is done.
  const WebResponse& GetResponse() const;

  uint64_t GetDownloadedBytes() const;

  /// Ends it with a connection error in the next frame, unless its file is already being put in place.
  void Abort();

 private:
  std::shared_ptr<WebTransfer> _transfer;
};

}  // namespace Engine
