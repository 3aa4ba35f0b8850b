/*
 * Runs HTTP exchanges through one curl multi handle that is polled without blocking. A WebRequest
 * is only a handle: its WebTransfer is shared with the background work, whose call of IsFinished
 * moves all open transfers on. Curl hands bytes to OnBytes, End sorts out the result and may start
 * a job that puts the file in place, and Deliver then publishes the response and completes the
 * task.
 */
#include "engine/device/WebRequest.h"

#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/device/Machine.h"

namespace Engine {

/// The work behind a WebRequest. It outlives the request until its end has been delivered.
class WebTransfer : public BackgroundWork {
 public:
  explicit WebTransfer(WebRequestOptions options) : Options(std::move(options)) {}

  void Start();
  void Abort();

  bool IsFinished() override;
  void Deliver() override;
  void Abandon() override { Abort(); }

  // The body must stay where it is while the handle lives, because curl reads it from here without
  // a copy.
  const WebRequestOptions Options;
  // Filled in one go by Deliver, so that callers never see the half-built _response.
  WebResponse Delivered;
  TaskSource<> Done;
  uint64_t DownloadedBytes = 0;

 private:
  static constexpr int FirstErrorStatus = 400;

  /// Shared by all transfers, with its connections, for as long as the process lasts.
  static CURLM* GetMulti();
  static void DriveAll();
  static size_t OnBytes(char* bytes, size_t, size_t count, void* transfer);

  void Configure();
  int GetStatus() const;
  // Asks the open handle for the status, so it can't be used after Disconnect. The page that comes
  // with a 404 goes to the body and leaves the old file alone.
  bool GoesToFile() const { return !Options.SaveAs.empty() && GetStatus() < FirstErrorStatus; }
  void Receive(std::string_view bytes);
  void End(CURLcode code);
  void ReadHeaders();
  void CommitFile();
  void Fail(WebResult result, std::string error);
  void Disconnect();

  CURL* _handle = nullptr;  // none once the exchange is over
  // Curl uses the list without copying it, so it is freed only after the handle.
  curl_slist* _headers = nullptr;
  WebResponse _response;
  // Made when the first bytes for it arrive. It is shared so that the commit job keeps it after
  // Disconnect lets go.
  std::shared_ptr<PendingFile> _file;
  // Once this is set, the exchange can't be aborted any more.
  std::shared_ptr<BackgroundWork> _commit;
};

// Set up once, at the first use. It stays null when curl can't start, which Start reports as a
// missing network.
CURLM* WebTransfer::GetMulti() {
  static CURLM* const multi = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK ? curl_multi_init() : nullptr;
  return multi;
}

// Moves every open transfer on, so the ones that end here may be others than the one that was
// polled.
void WebTransfer::DriveAll() {
  int count = 0;
  curl_multi_perform(GetMulti(), &count);
  while (const CURLMsg* message = curl_multi_info_read(GetMulti(), &count)) {
    void* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    // The result is copied into the call before End frees the handle, which makes the message
    // invalid.
    static_cast<WebTransfer*>(transfer)->End(message->data.result);
  }
}

void WebTransfer::Start() {
  // Without a handle IsFinished is true at once, so the failure is delivered like any other end.
  if (Machine::IsPretendingOffline() || !GetMulti()) return Fail(WebResult::ConnectionError, "There is no network");

  _handle = curl_easy_init();
  Configure();
  if (curl_multi_add_handle(GetMulti(), _handle) != CURLM_OK) End(CURLE_FAILED_INIT);
}

void WebTransfer::Configure() {
  curl_easy_setopt(_handle, CURLOPT_PRIVATE, this);
  curl_easy_setopt(_handle, CURLOPT_URL, Options.Url.c_str());
  curl_easy_setopt(_handle, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(_handle, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(_handle, CURLOPT_MAXREDIRS, 32L);
  // Rounds up, because 0 means no limit to curl: 0.0004 seconds become 1 ms rather than 0. The
  // clamp keeps negative and huge values in range.
  curl_easy_setopt(_handle, CURLOPT_TIMEOUT_MS, std::lround(std::ceil(std::clamp(Options.Timeout, 0.0, 1e6) * 1000)));
  curl_easy_setopt(_handle, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(_handle, CURLOPT_QUICK_EXIT, 1L);           // else an abort waits for the name server
  curl_easy_setopt(_handle, CURLOPT_BUFFERSIZE, 512L * 1024);  // the socket is read only once a frame
  curl_easy_setopt(_handle, CURLOPT_WRITEFUNCTION, &OnBytes);
  curl_easy_setopt(_handle, CURLOPT_WRITEDATA, this);

  if (Options.Body) {
    // With the size given, the body may hold zero bytes; otherwise curl would stop at the first.
    curl_easy_setopt(_handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(Options.Body->size()));
    curl_easy_setopt(_handle, CURLOPT_POSTFIELDS, Options.Body->data());
  }
  for (const auto& [name, value] : Options.Headers) {
    // The list keeps its own copy of the line, so the temporary text may go.
    _headers = curl_slist_append(_headers, (name + ": " + value).c_str());
  }
  curl_easy_setopt(_handle, CURLOPT_HTTPHEADER, _headers);
}

int WebTransfer::GetStatus() const {
  long status = 0;
  curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &status);
  return status;
}

// An exception must not pass through curl's C code, so it is recorded here and the error code
// makes curl end the transfer. End then calls Fail again, but this first reason stays.
size_t WebTransfer::OnBytes(char* bytes, size_t, size_t count, void* transfer) {
  auto& self = *static_cast<WebTransfer*>(transfer);
  try {
    self.Receive({bytes, count});
    return count;
  } catch (const std::exception& error) {
    self.Fail(WebResult::DataProcessingError, error.what());
    return CURL_WRITEFUNC_ERROR;
  }
}

void WebTransfer::Receive(std::string_view bytes) {
  DownloadedBytes += bytes.size();
  if (!GoesToFile()) {
    // A body is kept whole or not at all: the piece that would exceed the limit also discards what
    // came before.
    if (_response.Body.size() + bytes.size() <= WebResponse::LargestBody) {
      _response.Body += bytes;
      return;
    }
    _response.Body.clear();
    throw InvalidDataError("The answer is too large.");
  }
  if (!_file) _file = std::make_shared<PendingFile>(Options.SaveAs);
  _file->Append(bytes);
}

void WebTransfer::End(CURLcode code) {
  _response.Status = GetStatus();
  ReadHeaders();
  if (code != CURLE_OK) {
    Fail(WebResult::ConnectionError, code == CURLE_OPERATION_TIMEDOUT ? "Request timeout" : curl_easy_strerror(code));
  } else if (_response.Status >= FirstErrorStatus) {
    Fail(WebResult::ProtocolError, Format("HTTP status {0}", _response.Status));
  } else if (GoesToFile()) {
    CommitFile();
  }
  // Has to come last: the steps above read from the handle, and CommitFile must take its share of
  // _file before it is let go.
  Disconnect();
}

void WebTransfer::ReadHeaders() {
  constexpr int afterRedirections = -1;
  for (curl_header* header = nullptr;
       (header = curl_easy_nextheader(_handle, CURLH_HEADER, afterRedirections, header));) {
    _response.Headers.emplace_back(header->name, header->value);
  }
}

// Putting the file in place waits for the disk, so it is left to a background job. If no byte
// arrived there is no _file, and an empty one is written, so that an empty answer replaces the old
// file too.
void WebTransfer::CommitFile() {
  // Until the job is finished, the response is the job's.
  const auto commit = [this, file = _file] {
    try {
      file ? file->Commit() : WriteFile(Options.SaveAs, "");
    } catch (const FileError& error) {
      Fail(WebResult::DataProcessingError, error.what());
    }
  };
  _commit = Background::Run(commit, [](std::exception_ptr) {});
}

/// The first failure counts.
void WebTransfer::Fail(WebResult result, std::string error) {
  if (_response.Result != WebResult::InProgress) return;
  _response.Result = result;
  _response.Error = std::move(error);
}

void WebTransfer::Disconnect() {
  // Lets Abort follow an exchange that has already ended.
  if (!_handle) return;
  curl_multi_remove_handle(GetMulti(), _handle);
  curl_easy_cleanup(std::exchange(_handle, nullptr));
  curl_slist_free_all(_headers);
  // If no commit job shares the file, this removes its temporary copy.
  _file.reset();
}

void WebTransfer::Abort() {
  if (_commit) return;
  Fail(WebResult::ConnectionError, "Request aborted");
  Disconnect();
}

bool WebTransfer::IsFinished() {
  if (_handle) DriveAll();
  // The handle is tested again because DriveAll may just have ended this transfer. Waiting for the
  // job keeps Deliver from moving the response while the job may still write to it.
  return !_handle && (!_commit || _commit->IsFinished());
}

void WebTransfer::Deliver() {
  // No failure was recorded, so the exchange succeeded.
  if (_response.Result == WebResult::InProgress) _response.Result = WebResult::Success;
  Delivered = std::move(_response);
  // Comes after Delivered is filled, so that whoever waits for the task finds the response.
  Done.SetResult();
}

Text WebResponse::FindHeader(std::string_view name) const {
  for (const auto& [key, value] : Headers) {
    if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
  }
  return nullptr;
}

WebRequest::WebRequest(WebRequestOptions options) {
  if (!IsMainThread()) throw InvalidOperationError("Web requests belong to the main thread.");
  for (const auto& [name, value] : options.Headers) {
    // A line break would let a value begin a header of its own.
    if ((name + value).find_first_of("\r\n") != std::string::npos) throw ArgumentError("A header holds a line break.");
  }
  _transfer = std::make_shared<WebTransfer>(std::move(options));
  Background::Track(_transfer);
  _transfer->Start();
}

// If the file is already being put in place, that still goes on.
WebRequest::~WebRequest() { Abort(); }

const std::string& WebRequest::GetUrl() const { return _transfer->Options.Url; }

Task<> WebRequest::GetTask() const { return _transfer->Done.GetTask(); }

const WebResponse& WebRequest::GetResponse() const { return _transfer->Delivered; }

uint64_t WebRequest::GetDownloadedBytes() const { return _transfer->DownloadedBytes; }

void WebRequest::Abort() { _transfer->Abort(); }

}  // namespace Engine
