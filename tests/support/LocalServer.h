#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Testing {

/// A web server on this machine, for as long as it lives. What it has no answer for is a 404.
class LocalServer {
 public:
  /// Where a faulty answer stops: after half of its body.
  enum class Fault { None, Stalls, HangsUp };

  struct Answer {
    std::string Body;
    int Status = 200;
    std::map<std::string, std::string> Headers;
    Fault Flaw = Fault::None;
  };

  struct Request {
    std::string Method;
    std::string Target;  // the path with its query
    std::map<std::string, std::string> Headers;
    std::string Body;  // unpacked, if it came packed
  };

  LocalServer();
  ~LocalServer();

  /// For a path that begins with "/".
  std::string GetUrl(const std::string& path) const;
  /// From now on, to GET and POST alike.
  void Serve(const std::string& path, Answer answer);
  /// All that were received, in order.
  std::vector<Request> GetRequests() const;

  /// Cuts the stalled answers off and refuses all connections.
  void Stop();

 private:
  struct Listener;

  std::unique_ptr<Listener> _listener;
};

}  // namespace Testing
