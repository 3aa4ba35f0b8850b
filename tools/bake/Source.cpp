/*
 * Keeps the assets of a bake in a deque and finds them by path through pointers into it. Adding at
 * the end of a deque leaves those pointers valid.
 */
#include "tools/bake/Source.h"

#include "tools/bake/BakeError.h"

namespace Bake {

Source& Sources::Add(const std::string& file, const std::string& path, Engine::JsonValue document) {
  Source& source = _all.emplace_back(Source{file, std::move(document)});
  source.Stored.Path = path;
  // An entry that exists is kept, so `other` is the earlier source.
  if (const auto [other, isNew] = _byPath.emplace(path, &source); !isNew) {
    throw BakeError(file, "'" + path + "' is also the name of " + other->second->File);
  }
  return source;
}

Source* Sources::Find(const std::string& path) const {
  const auto found = _byPath.find(path);
  return found == _byPath.end() ? nullptr : found->second;
}

}  // namespace Bake
