// Turns layers of a place's layout, which counts downwards in picture points, into a template, which counts upwards in
// units from the middle of the place's left edge. See README.md.

#include <fmt/core.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <set>

#include "engine/device/Files.h"
#include "engine/json/JsonValue.h"

using namespace Engine;

namespace {

constexpr double PointsPerUnit = 100;
constexpr int OrdersPerLayer = 1000;
// Thirty layers of up to 499 pieces each stay below 0: the last of them begins at -1000, and its
// piece 499 gets -2.
constexpr int FirstOrderOfScenery = -30000;  // props are given orders from 0 upwards
constexpr double ShadowWidth = 160;          // of art/common/shadow

// Adding 0.0 turns a negative zero into a plain one, which would otherwise be written as "-0". The
// points 250 and -40 become "[2.5, -0.4]".
std::string Units(double x, double y) {
  return fmt::format("[{:g}, {:g}]", x / PointsPerUnit + 0.0, y / PointsPerUnit + 0.0);
}

std::string Joined(const std::vector<std::string>& parts, std::string_view separator) {
  std::string text;
  for (const std::string& part : parts) text += (text.empty() ? "" : std::string(separator)) + part;
  return text;
}

/// Names the children of one object: "wall-shelf" is "WallShelf", then "WallShelf2".
class Names {
 public:
  // Drops everything from the first dot, so file names can be passed whole. Numbered names are
  // remembered too: after "lamp" and "lamp2", another "lamp" finds Lamp and Lamp2 taken and
  // becomes Lamp3.
  std::string Next(std::string_view words) {
    std::string name;
    bool startsWord = true;
    // The letters are unsigned because std::toupper must not be given a negative value.
    for (unsigned char letter : words.substr(0, words.find('.'))) {
      if (letter != '-') name += static_cast<char>(startsWord ? std::toupper(letter) : letter);
      startsWord = letter == '-';
    }

    std::string unique = name;
    for (int number = 2; !_given.insert(unique).second; ++number) unique = name + std::to_string(number);
    return unique;
  }

 private:
  std::set<std::string> _given;
};

// Gives fields without the braces around them, so that the caller can put more beside them. A tone
// "dark red" names the material "materials/tones/dark-red"; without a tone no material is written.
std::string DescribePicture(std::string_view sprite, int order, const JsonValue* tone = nullptr) {
  std::string fields = fmt::format(R"("sprite": "{}", "sortingOrder": {})", sprite, order);
  if (tone) {
    std::string name = tone->AsString();
    std::ranges::replace(name, ' ', '-');
    fields += fmt::format(R"(, "material": "materials/tones/{}")", name);
  }
  return fmt::format(R"("components": [{{ "is": "SpriteRenderer", {} }}])", fields);
}

std::string DescribeOrnament(std::string_view sprite, int order, std::string_view voice, const JsonValue* motion) {
  return fmt::format(R"("from": "kinds/parts/ornament", "picture": "{}", "order": {}, {}"voice": "sounds/{}")", sprite,
                     order, motion ? fmt::format(R"("motion": "{}", )", motion->AsString()) : "", voice);
}

class Converter {
 public:
  Converter(JsonValue layout, std::filesystem::path artFolder, std::vector<std::string> sceneryLayers)
      : _layout(std::move(layout)), _artFolder(std::move(artFolder)), _sceneryLayers(std::move(sceneryLayers)) {}

  // Checks the layers first, then sorts the pieces into zones and joins the text. There is always
  // at least one list, which takes all the pieces when the layout has no zones.
  std::string DescribePlace() {
    CheckLayers();
    std::vector<std::vector<std::string>> zones(std::max<size_t>(GetZones().size(), 1));
    int firstOrder = FirstOrderOfScenery;
    // The layout decides the order of the layers, not the command line, and a layer that was named
    // twice there is still written once.
    for (const JsonValue& layer : _layout.At("layers").Items()) {
      if (std::ranges::count(_sceneryLayers, layer.AsString()) == 0) continue;

      // Pieces that come later in the layout get higher orders. In the first layer they get
      // -29998, -29996 and so on, with -29999 and -29997 left for their shadows.
      int order = firstOrder;
      for (const JsonValue& piece : _layout.At("pieces").Items()) {
        // Every second order stays free for a shadow.
        if (piece.At("layer") == layer) zones[FindZone(piece)].push_back(DescribePiece(piece, order += 2));
      }
      firstOrder += OrdersPerLayer;
    }

    return fmt::format(
        "// Written by tools/layout from {}/layout.json, layers {}.\n{{\n  \"name\": \"{}\",\n"
        "  \"children\": [\n    {}\n  ]\n}}\n",
        _artFolder.string(), Joined(_sceneryLayers, " "), Names().Next(_artFolder.filename().string()),
        DescribeZones(zones));
  }

 private:
  std::vector<JsonValue> GetZones() const {
    const JsonValue* zones = _layout.Find("zones");
    return zones ? zones->Items() : std::vector<JsonValue>();
  }

  /// The last that begins at or before the piece's anchor.
  size_t FindZone(const JsonValue& piece) const {
    // The count of zones that have begun is also the place of the last one, provided that they are
    // listed from left to right. With zones at 0, 800 and 1600, a piece at 900 has two behind it
    // and gets index 1. A piece left of them all goes into the first.
    const auto hasBegun = [&](const JsonValue& zone) { return zone.At("x").AsDouble() <= piece.At("x").AsDouble(); };
    return std::max<size_t>(std::ranges::count_if(GetZones(), hasBegun), 1) - 1;
  }

  std::string DescribeZones(const std::vector<std::vector<std::string>>& pieces) const {
    if (GetZones().empty()) return Joined(pieces.front(), ",\n    ");

    std::vector<std::string> zones;
    for (const JsonValue& zone : GetZones()) {
      // One text is added per zone, so the size before adding is the index of the current zone.
      // Zones are given no position, and their pieces keep coordinates measured from the place
      // itself.
      zones.push_back(fmt::format("{{ \"name\": \"{}\", \"children\": [\n      {}] }}",
                                  Names().Next(zone.At("name").AsString()), Joined(pieces[zones.size()], ",\n      ")));
    }
    return Joined(zones, ",\n    ");
  }

  // Without this, a piece on a misspelt layer would match no layer in DescribePlace and be left
  // out silently.
  void CheckLayers() const {
    std::vector<std::string> used = _sceneryLayers;
    for (const JsonValue& piece : _layout.At("pieces").Items()) used.push_back(piece.At("layer").AsString());
    for (const std::string& layer : used) {
      if (std::ranges::count(_layout.At("layers").Items(), JsonValue(layer)) == 0) {
        throw std::runtime_error("there is no layer " + layer);
      }
    }
  }

  std::string DescribePiece(const JsonValue& piece, int order) {
    // Normalizing lets a piece borrow from another folder: "art/attic/../common/lamp.png" becomes
    // "art/common/lamp.png". It works on the text alone and does not look at the disk.
    const std::filesystem::path picture = (_artFolder / piece.At("file").AsString()).lexically_normal();
    const double middle = _layout.At("size").Items().at(1).AsDouble() / 2;
    // Subtracting from the middle turns the axis upwards: in a layout 960 points high, a y of 200
    // gives 280 points, or 2.8 units.
    std::string text = fmt::format(R"({{ "name": "{}", "at": {})", _names.Next(picture.filename().string()),
                                   Units(piece.At("x").AsDouble(), middle - piece.At("y").AsDouble()));

    const JsonValue* turn = piece.Find("turn");
    // Turning the y axis over also reverses the sense of a turn, hence the minus.
    if (turn && turn->AsDouble() != 0) text += fmt::format(R"(, "turn": {:g})", -turn->AsDouble());
    const std::string sprite = (picture.parent_path() / picture.stem()).string();
    const JsonValue* voice = piece.Find("voice");
    // A voice makes the piece an ornament, and only then is its motion read. The tone counts only
    // for pieces without a voice.
    text += ", " + (voice ? DescribeOrnament(sprite, order, voice->AsString(), piece.Find("motion"))
                          : DescribePicture(sprite, order, piece.Find("tone")));

    // The shadow's value is its width in points, so 80 gives a scale of 0.5. It takes the free
    // order just below its piece.
    if (const JsonValue* shadow = piece.Find("shadow")) {
      text += fmt::format(", \"children\": [\n      {{ {}\"name\": \"Shadow\", \"scale\": {:.3g}, {} }}]",
                          voice ? R"("add": true, )" : "", shadow->AsDouble() / ShadowWidth,
                          DescribePicture("art/common/shadow", order - 1));
    }
    return text + " }";
  }

  JsonValue _layout;
  std::filesystem::path _artFolder;
  std::vector<std::string> _sceneryLayers;
  // Shared by the pieces of all zones, so their names are unique in the whole place.
  Names _names;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 4) {
    fmt::print(stderr, "usage: layout content/art/PLACE/layout.json TEMPLATE.json LAYER...\n");
    return 2;
  }

  try {
    // The path is made absolute first, since a bare "layout.json" would have no parent folder to
    // name the place.
    const std::filesystem::path place = std::filesystem::absolute(arguments[1]).parent_path().filename();
    // The text is complete before WriteFile is called, so a layout that fails to parse or convert
    // leaves an existing template as it was.
    WriteFile(arguments[2],
              Converter(JsonValue::Parse(ReadFile(arguments[1])), "art" / place, {arguments + 3, arguments + count})
                  .DescribePlace());
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}: {}\n", arguments[1], error.what());
    return 1;
  }
}
