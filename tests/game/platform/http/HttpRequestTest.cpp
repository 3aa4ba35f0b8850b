/*
 * Sends real requests to a server on this machine and checks both what the server received and
 * what the caller gets back. Fetch starts a request, and OutcomeOf runs frames until its task has
 * ended, then turns the result or the error into one text. The server keeps the requests it got,
 * which also shows when nothing was sent.
 */
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "game/platform/http/ThreadedHttpRequest.h"
#include "game/platform/util/Gzip.h"
#include "tests/support/LocalServer.h"
#include "tests/support/Test.h"

namespace Corvane::Enterprise::HttpRequestTest {

using namespace Testing;

Task<std::string> Fetch(std::string url, const Text& body = nullptr, std::stop_token token = {}, double seconds = 120) {
  // This shared pointer is gone when the function returns, so the running request can't count on
  // its caller to keep it alive.
  return MakeShared<ThreadedHttpRequest>(url, "Game/1.0", TimeSpan::FromSeconds(seconds), body)
      ->StartCheckResponse(token);
}

/// The answer, or the kind and message of the error.
std::string OutcomeOf(const Task<std::string>& task) {
  while (!task.IsDone()) Step();
  if (task.IsSucceeded()) return task.GetResult();
  const ErrorDescription error = Describe(task.GetError());
  return error.Kind + ": " + error.Message;
}

TEST("A body is posted as JSON, packed when it is longer than 200 bytes; without one the request is a GET") {
  LocalServer server;
  server.Serve("/rest", {"fine"});
  // No body, the longest one that is sent plain, and the shortest one that is packed.
  for (const Text& body : {Text(), Text(std::string(200, '1')), Text(std::string(201, '1'))}) {
    CHECK(OutcomeOf(Fetch(server.GetUrl("/rest?t=5"), body)) == "fine");

    LocalServer::Request received = server.GetRequests().back();
    CHECK(received.Method == (body ? "POST" : "GET"));
    CHECK(received.Target == "/rest?t=5");
    // Holds for the packed body of 201 bytes as well, because the server keeps the body unpacked.
    CHECK(received.Body == body.OrEmpty());
    CHECK(received.Headers["Content-Type"] == (body ? "application/json" : ""));
    CHECK(received.Headers["Content-Encoding"] == (body.OrEmpty().size() > 200 ? "gzip" : ""));
    CHECK(received.Headers["Accept-Encoding"] == "gzip");
    CHECK(received.Headers["User-Agent"] == "Game/1.0 gzip");
  }
}

TEST("An answer is unpacked where it says so and can be; failures and empty answers are errors") {
  const std::string packed = *Gzip::CompressBytes("plain");
  // The name and value of the encoding header count regardless of case and surrounding blanks.
  // Packed bytes without the header are left alone, and a body that wrongly claims to be packed
  // comes through as it is. An empty answer is an error even with status 204. The body of a
  // failure is unpacked for the message and left out when empty. Only the beginning and end are
  // compared, since the wording between them isn't fixed here.
  const struct {
    LocalServer::Answer Answer;
    std::string Begins;
    std::string Ends;
  } cases[] = {
      {{packed, 200, {{"content-encoding", " GZIP "}}}, "plain", "plain"},
      {{packed}, packed, packed},
      {{"not packed", 200, {{"Content-Encoding", "gzip"}}}, "not packed", "not packed"},
      {{"", 204}, "HttpCallException: Empty response body", "body"},
      {{packed, 404, {{"Content-Encoding", "gzip"}}},
       "HttpCallException: Error in REST response: '",
       "' with body: 'plain'"},
      {{"", 500}, "HttpCallException: Error in response: '", "'"},
  };
  LocalServer server;
  for (const auto& [answer, begins, ends] : cases) {
    server.Serve("/rest", answer);
    const std::string outcome = OutcomeOf(Fetch(server.GetUrl("/rest")));
    CHECK_MESSAGE((outcome.starts_with(begins) && outcome.ends_with(ends)), outcome);
  }

  // With nobody listening there is no status at all, yet the error has the same kind and beginning
  // as for a bad status.
  server.Stop();
  CHECK(OutcomeOf(Fetch(server.GetUrl("/rest"))).starts_with("HttpCallException: Error in response: '"));
}

TEST("A request may be made and started on the pool") {
  LocalServer server;
  server.Serve("/rest", {"fine"});
  // The outer task ends when Fetch has returned on the pool, the inner one when the answer has
  // arrived. The outer result is read after a single Step.
  const Task<Task<std::string>> job = OnPool([url = server.GetUrl("/rest")] { return Fetch(url, "{}"); });
  Step();
  CHECK(OutcomeOf(job.GetResult()) == "fine");
}

TEST("A cancelled request is not sent, or is aborted while it waits; one that takes too long fails") {
  // The time limits in this test are measured against a server that really stalls, so they need
  // real time.
  Clock::UseReal();
  LocalServer server;
  server.Serve("/slow", {.Body = "half of it", .Flaw = LocalServer::Fault::Stalls});

  std::stop_source early;
  const Task<std::string> unsent = Fetch(server.GetUrl("/slow"), nullptr, early.get_token());
  // Stopped before the first Step, so the request must end without ever reaching the server.
  early.request_stop();
  CHECK(OutcomeOf(unsent).starts_with("OperationCancelled"));
  CHECK(server.GetRequests().empty());

  std::stop_source late;
  const Task<std::string> waiting = Fetch(server.GetUrl("/slow"), nullptr, late.get_token());
  while (server.GetRequests().empty()) Step();
  // The loop before this waits until the server has the request, so the stop meets it in the
  // middle of its answer. It comes from a pool thread, not from the one that started the request.
  OnPool([&late] { late.request_stop(); });
  CHECK(OutcomeOf(waiting).starts_with("OperationCancelled"));
  // Below the 120 seconds that Fetch allows by default, so it was the stop that ended the wait and
  // not the time limit.
  CHECK(Clock::GetRealTime() < 60);

  // Running out of time is reported as a failed call and not as a cancellation.
  CHECK(OutcomeOf(Fetch(server.GetUrl("/slow"), nullptr, {}, 1)).starts_with("HttpCallException: Error in"));
}

}  // namespace Corvane::Enterprise::HttpRequestTest
