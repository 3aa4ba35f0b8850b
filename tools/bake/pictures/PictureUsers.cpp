/*
 * Goes through the baked documents and notes, for texts beginning with "art/", which place or
 * screen they occur under. The constructor does this in one go: it first leads ids to the
 * documents of their prefabReference, and that table has to be complete before the places are
 * visited, as a start.json names things by id. Of then merely looks a picture up.
 */
#include "tools/bake/pictures/PictureUsers.h"

#include "tools/bake/Document.h"

namespace Bake {

using Engine::JsonValue;

namespace {

/// "places/park" for all that lies in there; empty for what is no place or screen.
std::string FindPlaceOrScreen(const std::string& path) {
  if (!path.starts_with("places/") && !path.starts_with("screens/")) return "";
  // Cuts before the second slash: "places/park/trees/oak.json" gives "places/park". Without a
  // second slash, the whole path stays.
  return path.substr(0, path.find('/', path.find('/') + 1));
}

}  // namespace

PictureUsers::PictureUsers(const std::deque<Source>& sources) {
  std::map<std::string, const Source*> templates, props;
  for (const Source& source : sources) templates[source.Stored.Path] = &source;
  for (const Source& source : sources) {
    const auto prop = templates.find(TextOfMember(source.Document, "prefabReference"));
    if (prop != templates.end()) props[TextOfMember(source.Document, "id")] = prop->second;
  }

  for (const Source& source : sources) {
    const std::string user = FindPlaceOrScreen(source.Folder.empty() ? source.File : source.Folder);
    if (user.empty()) continue;

    Add(source.Document, user);
    if (!source.Stored.HasBytes || !source.File.ends_with("start.json")) continue;
    ForEachText(JsonValue::Parse(source.Stored.Bytes), [&](const std::string& id) {
      if (const auto prop = props.find(id); prop != props.end()) Add(prop->second->Document, user);
    });
  }
}

void PictureUsers::Add(const JsonValue& shown, const std::string& user) {
  ForEachText(shown, [&](const std::string& name) {
    if (name.starts_with("art/")) _users[name].insert(user);
  });
}

const PictureUsers::Folders& PictureUsers::Of(const std::string& picture) const {
  // Static, so that the reference returned for an unknown picture stays valid.
  static const Folders none;
  const auto found = _users.find(picture);
  return found == _users.end() ? none : found->second;
}

}  // namespace Bake
