/*
 * Runs web requests against a server on the same machine and checks what they report, hand over
 * and leave on disk. The first and last tests rely on a single Step finishing their requests,
 * while the second uses the real clock to catch a transfer half way. Downloads go to the
 * persistent folder, whose entries are counted at the end to find leftovers.
 */
#include "engine/device/WebRequest.h"

#include <deque>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/device/Files.h"
#include "engine/device/Gzip.h"
#include "engine/device/Machine.h"
#include "engine/device/Paths.h"
#include "tests/support/LocalServer.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Testing;

namespace {

// Counts the direct entries of the folder, subfolders included, without looking into them.
int CountPersistentFiles() { return std::distance(std::filesystem::directory_iterator(Paths::GetPersistent()), {}); }

// The condition is asked before the first step, so one that already holds costs no frame. The
// sleep gives the other side real time to work, and after 30 real seconds the test fails instead
// of hanging.
void StepOnWallClockUntil(const std::function<bool()>& condition) {
  for (const double end = Clock::GetRealTime() + 30; !condition(); Step()) {
    REQUIRE(Clock::GetRealTime() < end);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

}  // namespace

TEST("on the virtual clock a queue of requests ends before the next frame, in its order, each in its own way") {
  LocalServer server, gone;
  gone.Stop();
  const std::string large(3'000'000, 'x');
  server.Serve("/hello", {"Hello"});
  server.Serve("/moved", {"Elsewhere", 302, {{"Location", "/hello"}}});
  server.Serve("/large", {large});
  server.Serve("/endless", {std::string(WebResponse::LargestBody + 1, 'x')});
  server.Serve("/empty", {""});
  server.Serve("/stalls", {.Body = "ab", .Flaw = LocalServer::Fault::Stalls});
  server.Serve("/cut", {.Body = large, .Flaw = LocalServer::Fault::HangsUp});
  const std::filesystem::path folder = Paths::GetPersistent();
  // Three of the failing downloads name this file as their target, so its text shows later that a
  // failure leaves the former content alone.
  WriteFile(folder / "old", "Old");

  // A response that is saved to a file is expected to have an empty Body, so the successful
  // downloads name none. The missing page keeps its text in Body and out of the file.
  const struct {
    WebRequestOptions Options;
    WebResult Result;
    std::string Body;
  } cases[] = {
      {{.Url = server.GetUrl("/stalls"), .Timeout = 0.1, .SaveAs = folder / "old"}, WebResult::ConnectionError},
      {{server.GetUrl("/hello")}, WebResult::Success, "Hello"},
      {{server.GetUrl("/moved")}, WebResult::Success, "Hello"},
      {{.Url = server.GetUrl("/large"), .SaveAs = folder / "large"}, WebResult::Success},
      {{.Url = server.GetUrl("/empty"), .SaveAs = folder / "empty"}, WebResult::Success},
      {{.Url = server.GetUrl("/missing"), .SaveAs = folder / "old"}, WebResult::ProtocolError, "Not found"},
      {{.Url = server.GetUrl("/cut"), .SaveAs = folder / "old"}, WebResult::ConnectionError},
      {{.Url = server.GetUrl("/hello"), .SaveAs = folder / "old/below"}, WebResult::DataProcessingError},
      {{server.GetUrl("/endless")}, WebResult::DataProcessingError},
      {{gone.GetUrl("/hello")}, WebResult::ConnectionError},
      {{"file://" + (folder / "old").string()}, WebResult::ConnectionError},
  };
  // A deque doesn't move its elements when it grows at the end, so requests under way stay where
  // they are.
  std::deque<WebRequest> requests;
  size_t ended = 0;
  for (const auto& [options, result, body] : cases) {
    // The place is taken after the request was added, so it counts from 1: the third callback has
    // to raise ended from 2 to 3.
    requests.emplace_back(options).GetTask().WhenDone([&, place = requests.size()] { CHECK(++ended == place); });
    CHECK_FALSE(requests.back().IsDone());
  }

  Step();
  REQUIRE(ended == std::size(cases));
  for (size_t i = 0; i < ended; ++i) {
    CAPTURE(i);
    const WebResponse& response = requests[i].GetResponse();
    CHECK(response.Result == cases[i].Result);
    CHECK(response.Body == cases[i].Body);
    CHECK(response.Error.empty() == (cases[i].Result == WebResult::Success));
  }
  CHECK(requests[0].GetResponse().Error == "Request timeout");
  CHECK(requests[5].GetResponse().Status == 404);
  // The inner parentheses make a plain bool of it, so a failure doesn't print millions of
  // characters.
  CHECK((ReadFile(folder / "large") == large));
  CHECK(ReadFile(folder / "empty").empty());
  CHECK(ReadFile(folder / "old") == "Old");
  // These are old, large and empty. The path below old can't be made, since old is a file and no
  // folder.
  CHECK(CountPersistentFiles() == 3);
}

TEST("frames go on while a server stalls, and a download that is given up leaves no file") {
  Clock::UseReal();
  LocalServer server;
  server.Serve("/stalls", {.Body = std::string(1000, 'x'), .Flaw = LocalServer::Fault::Stalls});
  std::optional<WebRequest> request;
  request.emplace(WebRequestOptions{.Url = server.GetUrl("/stalls"), .SaveAs = Paths::GetPersistent() / "pack"});
  // The task is held apart from the request, because one of the subcases destroys the request and
  // the end must still be seen.
  const Task<> task = request->GetTask();

  // Half of the 1000 bytes have come by then, so the download is surely under way when it is given
  // up.
  StepOnWallClockUntil([&] { return request->GetDownloadedBytes() == 500; });
  Step(10);
  CHECK_FALSE(task.IsDone());

  SUBCASE("aborted") { request->Abort(); }
  SUBCASE("destroyed") { request.reset(); }
  SUBCASE("the server is gone") { server.Stop(); }
  StepOnWallClockUntil([&] { return task.IsDone(); });
  if (request) CHECK(request->GetResponse().Result == WebResult::ConnectionError);
  CHECK(CountPersistentFiles() == 0);
}

TEST("a body and headers reach the server, and its answer comes back as it was sent") {
  LocalServer server;
  server.Serve("/state", {Gzip("Thanks"), 201, {{"Content-Encoding", "gzip"}}});
  // The length is given because the text holds a zero byte, at which a plain C string would end
  // after "a".
  const std::string body("a\0b", 3);
  const WebRequest request({server.GetUrl("/state?v=2"), body, {{"Accept-Encoding", "gzip"}, {"User-Agent", "Toy"}}});
  Step();

  LocalServer::Request received = server.GetRequests().at(0);
  CHECK(received.Method == "POST");
  CHECK(received.Target == "/state?v=2");
  CHECK(received.Body == body);
  CHECK(received.Headers["User-Agent"] == "Toy");
  // The name is asked in small letters though it was served with capitals, so the case must not
  // matter. The body is still packed, as the caller asked for gzip itself.
  CHECK(request.GetResponse().FindHeader("content-encoding") == "gzip");
  CHECK(Gunzip(request.GetResponse().Body) == "Thanks");

  // A line break inside a value would start a second header, so the constructor refuses it before
  // anything is sent.
  CHECK_THROWS_AS(WebRequest({.Url = server.GetUrl("/"), .Headers = {{"A", "b\r\nC: d"}}}), ArgumentError);
  Machine::PretendReachability(Reachability::None);
  const WebRequest offline({server.GetUrl("/state")});
  Step();
  CHECK(offline.GetResponse().Result == WebResult::ConnectionError);
  // Still the one request from above: while offline, nothing reached the server.
  CHECK(server.GetRequests().size() == 1);
}
