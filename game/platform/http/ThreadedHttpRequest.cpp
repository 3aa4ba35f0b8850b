/*
 * Runs one HTTP exchange as a coroutine and keeps the answer for the getters. Start only waits for
 * the end of the exchange; StartCheckResponse awaits Start and then turns an error or a missing
 * body into an HttpCallException. Long bodies are gzipped when they are set, and answers are
 * unpacked by their Content-Encoding header.
 */
#include "game/platform/http/ThreadedHttpRequest.h"

#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "game/platform/util/Gzip.h"

namespace Corvane::Enterprise {
namespace {

// The stop callback runs on whichever thread cancels, so the abort is posted instead of called
// directly. The weak pointer makes it do nothing when the request is gone by then.
std::function<void()> AbortFromAnyThread(std::weak_ptr<WebRequest> request) {
  return [request] {
    Post([request] {
      if (const auto running = request.lock()) running->Abort();
    });
  };
}

}  // namespace

ThreadedHttpRequest::ThreadedHttpRequest(std::string url, Text userAgentName, TimeSpan timeout, const Text& body)
    : _url(std::move(url)), _userAgentName(std::move(userAgentName)), _timeout(timeout) {
  SetBody(body);
}

void ThreadedHttpRequest::SetBody(const Text& body) {
  _isBodyCompressed = body.OrEmpty().size() > LongestPlainBody;
  _body = _isBodyCompressed ? Gzip::CompressBytes(body) : body;
}

Task<WebResponse> ThreadedHttpRequest::Start(std::stop_token cancellationToken) {
  Task<WebResponse> task;
  // The lambda writes to a local by reference, so Send must have run it before it returns.
  Send([&] { task = Run(cancellationToken); });
  return task;
}

Task<std::string> ThreadedHttpRequest::StartCheckResponse(std::stop_token cancellationToken) {
  Task<std::string> task;
  Send([&] { task = RunAndCheck(cancellationToken); });
  return task;
}

Task<WebResponse> ThreadedHttpRequest::Run(std::stop_token cancellationToken) {
  co_await NextFrame();
  // A cancellation during the wait for the frame ends here, before anything is sent, and IsStarted
  // stays false.
  ThrowIfCancelled(cancellationToken);

  _isStarted = true;
  const auto request = std::make_shared<WebRequest>(MakeOptions());
  const std::stop_callback abortWhenCancelled(cancellationToken, AbortFromAnyThread(request));
  const Task<> exchange = request->GetTask();
  co_await exchange;
  // An aborted exchange must not look like an answer, so this check comes before the response is
  // stored.
  ThrowIfCancelled(cancellationToken);

  _response = request->GetResponse();
  // ParseResponseBody reads the headers from _response, which is why that is assigned first.
  if (!_response.Body.empty()) _responseData = ParseResponseBody(_response.Body);
  co_return _response;
}

Task<std::string> ThreadedHttpRequest::RunAndCheck(std::stop_token cancellationToken) {
  const Task<WebResponse> run = Start(cancellationToken);
  co_await run;
  ThrowIfCancelled(cancellationToken);
  CheckForError();
  co_return GetResponseData();
}

WebRequestOptions ThreadedHttpRequest::MakeOptions() const {
  // The division drops the fraction before the cast: 2.9 seconds become 2, and less than one
  // second becomes 0.
  WebRequestOptions options{
      .Url = _url,
      .Headers = {{"Accept-Encoding", "gzip"}, {"User-Agent", _userAgentName.ToString() + " gzip"}},
      .Timeout = static_cast<double>(_timeout.GetTicks() / TimeSpan::TicksPerSecond)};
  if (!_body) return options;

  options.Body = *_body;
  options.Headers.emplace_back("Content-Type", "application/json");
  if (_isBodyCompressed) options.Headers.emplace_back("Content-Encoding", "gzip");
  return options;
}

std::string ThreadedHttpRequest::ParseResponseBody(const std::string& responseBody) {
  const Text encoding = _response.FindHeader("Content-Encoding");
  if (ToLowerAscii(Trim(encoding.OrEmpty())) != "gzip") return responseBody;
  try {
    return *Gzip::DecompressBytes(responseBody);
  } catch (const std::exception&) {
    return responseBody;
  }
}

const std::string& ThreadedHttpRequest::GetResponseData() const {
  if (!_responseData) throw HttpCallException("Empty response body");
  return *_responseData;
}

void ThreadedHttpRequest::CheckForError() const {
  if (Trim(GetError()).empty()) return;
  // This runs before GetResponseData, so a failed request without a body reports its own error and
  // not "Empty response body".
  if (!_responseData) throw HttpCallException(Format("Error in response: '{0}'", GetError()));
  throw HttpCallException(Format("Error in REST response: '{0}' with body: '{1}'", GetError(), _responseData));
}

}  // namespace Corvane::Enterprise
