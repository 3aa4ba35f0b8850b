#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>

#include "tools/bake/Source.h"

namespace Bake {

/// Which places and screens show a picture. A place also shows what a first visitor finds there, whoever has made it.
class PictureUsers {
 public:
  using Folders = std::set<std::string>;

  explicit PictureUsers(const std::deque<Source>& sources);

  /// Empty for a picture that belongs to things, people or the like, which go everywhere.
  const Folders& Of(const std::string& picture) const;

 private:
  void Add(const Engine::JsonValue& shown, const std::string& user);

  std::map<std::string, Folders> _users;
};

}  // namespace Bake
