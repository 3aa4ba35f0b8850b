/*
 * Walks a document from the top and opens a scope at each object with "asks". A text in a scope is
 * evaluated by looking its names up there and then outward, and an answer is itself evaluated in
 * the scope that holds it. Measures such as a picture's width come from the gallery. One path
 * string, shared by the scopes of a walk, grows and shrinks with the descent and is the key under
 * which the source notes where a value came from.
 */
#include "tools/bake/authoring/Answers.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <set>

#include "engine/types/RightNames.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"

namespace Bake {

using Engine::JsonValue;
using Engine::Vector2;

namespace {

constexpr float SmallestTouchSide = 0.6f;

/// The answers of one object. What it doesn't ask for is looked up in the objects around it.
class AnswerScope {
 public:
  AnswerScope(Source& source, Gallery& gallery, std::string& field)
      : _source(source), _gallery(gallery), _field(field) {}

  void Visit(JsonValue& value) {
    if (value.IsString() && _outer) {
      value = Evaluate(value.AsString());
    } else if (value.IsArray()) {
      for (size_t index = 0; index < value.Items().size(); ++index) {
        VisitAt("[" + std::to_string(index) + "]", value.Items()[index]);
      }
    } else if (value.IsObject() && value.Find("asks")) {
      // The constructor has taken "asks" out by the time Visit runs, so the same object now goes
      // to the branch for plain objects; otherwise this would never end.
      AnswerScope(*this, value).Visit(value);
    } else if (value.IsObject()) {
      for (JsonValue::Entry& entry : value.Entries()) VisitMember(entry);
    }
  }

 private:
  AnswerScope(AnswerScope& outer, JsonValue& object)
      : _source(outer._source),
        _gallery(outer._gallery),
        _field(outer._field),
        _outer(&outer),
        _answers(object.At("asks")) {
    if (outer._outer) _place = outer._place + TextOfMember(object, "name") + ": ";
    if (!_answers.IsObject()) Fail("asks", "an object is needed");

    object.Remove("asks");
    for (auto& [name, answer] : _answers.Entries()) {
      // What the object itself gives beats the default: with "asks": {"width": 2} and "width": 3
      // the answer is 3, and the field goes, since it was only a reply to the question. A "?" is a
      // question without a default.
      if (const JsonValue* given = object.Find(name)) answer = *given;
      if (answer == JsonValue("?")) Fail(name, "an answer is needed");
      object.Remove(name);
    }
    if (object.Find("components") || object.Find("children")) CheckKeys(object);
  }

  /// The game's messages call components by their classes and children by their names.
  void VisitMember(JsonValue::Entry& entry) {
    const char* name = entry.Key == "components" ? "is" : entry.Key == "children" ? "name" : nullptr;
    if (!name || !entry.Value.IsArray()) return VisitAt(entry.Key, entry.Value);
    for (JsonValue& item : entry.Value.Items()) VisitAt(TextOfMember(item, name), item);
  }

  // A child "Lamp" with a component "Image" whose "sizes" is a list gives "Lamp.Image.sizes[0]";
  // "children" and "components" themselves don't show. Cutting back to the old length restores the
  // path for the next sibling.
  void VisitAt(const std::string& name, JsonValue& value) {
    const size_t length = _field.size();
    _field += (length == 0 || name.starts_with('[') ? "" : ".") + name;
    Visit(value);
    _field.resize(length);
  }

  /// Before all is filled in, so that a mistyped answer is told with those that the kind asks for.
  void CheckKeys(const JsonValue& object) const {
    constexpr std::string_view keys[] = {"name",     "at",    "turn",  "scale", "anchor", "pivot",
                                         "size",     "inset", "layer", "guid",  "active", "components",
                                         "children", "entry", "id",    "was",   "is"};
    for (const JsonValue::Entry& entry : object.Entries()) {
      if (std::ranges::find(keys, entry.Key) != std::end(keys)) continue;

      std::vector<std::string_view> names;
      for (const JsonValue::Entry& answer : _answers.Entries()) names.push_back(answer.Key);
      // The last three keys are allowed but not offered, so a new key that authors should hear of
      // belongs before them.
      names.insert(names.end(), std::begin(keys), std::end(keys) - 3);
      Fail(entry.Key, "there is no such answer or field" + Engine::ListRightNames(names));
    }
  }

  [[noreturn]] void Fail(const std::string& name, const std::string& reason) const {
    throw BakeError(_source.File, _place + name + ": " + reason);
  }

  JsonValue Evaluate(std::string text) {
    // A text that is nothing but "$name" takes the answer with its type, be it a number, a list or
    // an object, while "$5" stays as it is. Inside a longer text, "${name}" becomes words.
    if (text.size() > 1 && text[0] == '$' && std::isalpha(static_cast<unsigned char>(text[1]))) {
      return Calculate(text.substr(1));
    }

    for (size_t start = 0; (start = text.find("${", start)) != std::string::npos;) {
      const size_t end = text.find('}', start);
      if (end == std::string::npos) Fail(text, "a } is missing");
      const JsonValue answer = Calculate(text.substr(start + 2, end - start - 2));
      const std::string word = answer.IsString() ? answer.AsString() : answer.ToText();
      text.replace(start, end + 1 - start, word);
      // Goes on behind the word put in, so that a "${" in an answer isn't evaluated a second time.
      start += word.size();
    }
    return text;
  }

  /// "width", "picture.size" or "picture.width * 0.5".
  JsonValue Calculate(const std::string& term) {
    if (const size_t times = term.find(" * "); times != std::string::npos) {
      const JsonValue value = Calculate(term.substr(0, times));
      double factor = 0;
      const char* end = term.data() + term.size();
      if (!value.IsNumber()) Fail(term.substr(0, times), value.ToText() + " is no number");
      // Reading must stop right at the end, so "width * 2 * 3" fails after the 2.
      if (std::from_chars(term.data() + times + 3, end, factor).ptr != end) Fail(term, "a number must follow the *");
      return RoundedNumber(value.AsDouble() * factor);
    }

    const size_t dot = term.find('.');
    const JsonValue answer = LookUp(term.substr(0, dot));
    return dot == std::string::npos ? answer : Measure(term.substr(0, dot), answer, term.substr(dot + 1));
  }

  JsonValue LookUp(const std::string& name) {
    // An answer that uses its own name passes on that of the object around: "picture": "${picture}-front".
    for (AnswerScope* scope = this; scope->_outer; scope = scope->_outer) {
      const JsonValue* written = scope->_answers.Find(name);
      // A name already underway in a scope is skipped there, without which an answer that names
      // itself would be looked up forever. Two answers that name each other end the same way:
      // further outward, or at Fail.
      if (!written || !scope->_underway.insert(name).second) continue;

      // A copy, so the written answer stays unevaluated and each use notes its own field.
      JsonValue answer = *written;
      scope->Visit(answer);
      scope->_underway.erase(name);
      _source.Answers.emplace(_field, scope->_place + name);  // one that it was made of is there before it
      return answer;
    }
    Fail("$" + name, "nothing \"asks\" for it");
  }

  JsonValue Measure(const std::string& name, const JsonValue& picture, const std::string& measure) {
    const Measures* measures = picture.IsString() ? _gallery.Find(picture.AsString()) : nullptr;
    if (!measures) Fail(name, "there is no picture " + picture.ToText());

    const Engine::Rect& drawn = measures->Drawn;
    if (measure == "size") return RoundedPair(drawn.GetSize());
    // A picture of 0.4 by 2 gives 0.6 by 2, each side being raised on its own.
    if (measure == "touchSize") return RoundedPair(glm::max(drawn.GetSize(), Vector2(SmallestTouchSide)));
    if (measure == "middle") return RoundedPair(drawn.GetCenter());
    if (measure == "width") return RoundedNumber(drawn.GetSize().x);
    if (measure == "height") return RoundedNumber(drawn.GetSize().y);
    if (measure == "left") return RoundedNumber(drawn.GetMin().x);
    if (measure == "right") return RoundedNumber(drawn.GetMax().x);
    if (measure == "bottom") return RoundedNumber(drawn.GetMin().y);
    if (measure == "top") return RoundedNumber(drawn.GetMax().y);
    Fail(name + "." + measure, "a picture has size, touchSize, middle, width, height, left, right, bottom and top");
  }

  Source& _source;
  Gallery& _gallery;
  std::string& _field;            // where the value underway lies, as the game's messages call it
  AnswerScope* _outer = nullptr;  // none for the scope around the document, where a "$" is a plain letter
  JsonValue _answers;
  std::string _place;
  std::set<std::string> _underway;
};

}  // namespace

void PutInAnswers(Source& source, Gallery& gallery) {
  std::string field;
  AnswerScope(source, gallery, field).Visit(source.Document);
}

}  // namespace Bake
