#pragma once

#include <deque>
#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "tools/bake/Source.h"
#include "tools/bake/authoring/ColorNames.h"
#include "tools/bake/authoring/Inheritance.h"
#include "tools/bake/authoring/StartState.h"
#include "tools/bake/pictures/Gallery.h"
#include "tools/bake/pictures/Preview.h"

namespace Bake {

/// Turns the JSON that authors write (assets, tables of rows, what stands in a place at first) into documents that
/// stand on their own. Everything throws BakeError.
class Authoring {
 public:
  /// `root` is the content folder.
  Authoring(const std::filesystem::path& root, Workshop& workshop)
      : _root(root), _inheritance(root), _colorNames(root), _gallery(root, workshop), _previewArtist(root, _gallery) {}

  /// `file` lies below the root.
  void AddFile(const std::string& file);
  /// The assets of all files. Only their paths, documents and bytes are set.
  std::deque<Source> Finish();
  /// What menus show of the props; known after Finish.
  const std::vector<Preview>& GetPreviews() const { return _previews; }
  /// The furniture that the builder shows an outline of, as large as it is.
  const std::vector<Preview>& GetOutlined() const { return _outlined; }
  /// What saved worlds will be filed under; known after Finish.
  const std::set<std::string>& GetSavedIds() const { return _savedIds; }

  /// One asset that is in no file.
  Engine::JsonValue Complete(const Engine::JsonValue& written, const std::string& name);

 private:
  struct Row {
    std::string File;  // with the row's id, for messages
    std::filesystem::path Table;
    std::string Id;
    std::string Name;  // the last part of its assets' paths
  };

  void AddTable(const std::filesystem::path& table, bool holdsProps);
  std::string FindKind(const Row& row, const std::string& kind) const;
  void AddPropRow(const Row& row, Engine::JsonValue written);
  void MakeProp(const Row& row);
  void DrawWhole(const Row& row, Source& prop, Engine::JsonValue& entry);
  void MakeOption(const Row& row);
  void MakeAsset(const std::string& file);
  Engine::JsonValue TakeOverThings(Engine::JsonValue start) const;
  void MakeStart(const std::string& file);
  void ListEntries(Engine::JsonValue& value) const;
  /// With all that it inherits, and with its answers.
  Source& AddWhole(const std::string& file, const std::string& path);
  void PutInValues(Source& source);
  Source& Add(const std::string& file, const std::string& path, Engine::JsonValue document);

  std::filesystem::path _root;
  Inheritance _inheritance;
  ColorNames _colorNames;
  Gallery _gallery;
  PreviewArtist _previewArtist;
  std::vector<std::string> _assetFiles;
  std::vector<std::string> _startFiles;
  std::vector<Row> _propRows;
  std::vector<Row> _optionRows;

  std::deque<Source> _made;
  PropTemplates _props;
  std::vector<Preview> _previews;
  std::vector<Preview> _outlined;
  std::set<std::string> _savedIds;
};

}  // namespace Bake
