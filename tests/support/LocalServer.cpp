/*
 * Runs an HTTP server on a thread of its own and answers from a table that the test fills. Each
 * request is noted before its answer is looked up, so those that end in a 404 are listed too.
 * Faulty answers announce their full length but send half, then either wait for Stop or break off.
 */
#include "tests/support/LocalServer.h"

#include <httplib.h>

#include <atomic>
#include <mutex>
#include <thread>

namespace Testing {

// Mutex guards Answers and Requests, which the test's thread shares with the server's. IsStopped
// is atomic because stalled answers wait on it without the lock.
struct LocalServer::Listener {
  void Respond(const httplib::Request& request, httplib::Response& response) {
    std::lock_guard lock(Mutex);
    Requests.push_back(
        {request.method, request.target, {request.headers.begin(), request.headers.end()}, request.body});

    // The path comes without its query, so "/a?x=1" gets the answer for "/a", while the noted
    // target keeps the query.
    const Answer answer = Answers.contains(request.path) ? Answers[request.path] : Answer{"Not found", 404};
    response.status = answer.Status;
    response.headers.insert(answer.Headers.begin(), answer.Headers.end());
    if (answer.Flaw == Fault::None) return response.set_content(answer.Body, ContentType);

    // The library calls this after Respond has returned and released the lock, so it holds its own
    // copy of the answer. Of 10 bytes it sends 5, and returning false ends the connection.
    const auto sendHalf = [this, answer](size_t, size_t, httplib::DataSink& sink) {
      sink.write(answer.Body.data(), answer.Body.size() / 2);
      if (answer.Flaw == Fault::Stalls) IsStopped.wait(false);
      return false;
    };
    response.set_content_provider(answer.Body.size(), ContentType, sendHalf);
  }

  static constexpr const char* ContentType = "application/octet-stream";  // never packed by the library

  httplib::Server Server;
  int Port = 0;
  std::thread Thread;
  std::atomic<bool> IsStopped = false;

  std::mutex Mutex;
  std::map<std::string, Answer> Answers;
  std::vector<Request> Requests;
};

LocalServer::LocalServer() : _listener(std::make_unique<Listener>()) {
  // Keeps clients that heed this variable from sending local requests through a proxy. It stays
  // set for the whole process.
  setenv("no_proxy", "127.0.0.1", true);

  httplib::Server& server = _listener->Server;
  const auto respond = [this](const httplib::Request& request, httplib::Response& response) {
    _listener->Respond(request, response);
  };
  server.Get(".*", respond).Post(".*", respond);
  server.set_keep_alive_max_count(1);  // an open connection would delay Stop
  constexpr time_t patience = 60;      // seconds: a slow disk keeps its clients busy
  server.set_keep_alive_timeout(patience).set_read_timeout(patience).set_write_timeout(patience);
  // Binding comes before the thread starts, so the port is known and a failure can be thrown to
  // the caller.
  _listener->Port = server.bind_to_any_port("127.0.0.1");
  if (_listener->Port < 0) throw std::runtime_error("The local server found no port.");

  // The constructor waits until the server runs, so a test can connect at once.
  _listener->Thread = std::thread([&server] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();
}

LocalServer::~LocalServer() { Stop(); }

std::string LocalServer::GetUrl(const std::string& path) const {
  return "http://127.0.0.1:" + std::to_string(_listener->Port) + path;
}

void LocalServer::Serve(const std::string& path, Answer answer) {
  std::lock_guard lock(_listener->Mutex);
  _listener->Answers[path] = std::move(answer);
}

std::vector<LocalServer::Request> LocalServer::GetRequests() const {
  std::lock_guard lock(_listener->Mutex);
  return _listener->Requests;
}

void LocalServer::Stop() {
  // Only the first call does the work: the destructor calls Stop again, and a thread can't be
  // joined twice.
  if (_listener->IsStopped.exchange(true)) return;

  // Stalled answers must wake before the join, for the server's thread ends only after its workers
  // have.
  _listener->IsStopped.notify_all();
  _listener->Server.stop();
  _listener->Thread.join();
}

}  // namespace Testing
