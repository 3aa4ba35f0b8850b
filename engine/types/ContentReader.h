#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/core/Errors.h"
#include "engine/core/Object.h"
#include "engine/json/JsonValue.h"

namespace Engine {

class Type;

/// Something wrong in authored content. The message is "place: reason".
class ContentError : public Error {
 public:
  explicit ContentError(const std::string& reason, const std::string& place = "");

  /// From the outside in: "Lid.SpriteRenderer.color", "_steps[2].target".
  const std::string& GetPlace() const { return _place; }
  const std::string& GetReason() const { return _reason; }

 private:
  std::string _place;
  std::string _reason;
};

/// Turns authored JSON into fields. Whoever knows where assets are derives from it.
class ContentReader {
 public:
  /// While it lives, references that begin with "#" are looked up from this object.
  class Scope {
   public:
    Scope(ContentReader& reader, Object& object);
    ~Scope() { _reader._scope = _outer; }

   private:
    ContentReader& _reader;
    Object* _outer;
  };

  virtual ~ContentReader() = default;

  /// The object of the innermost Scope, or null.
  Object* GetScope() const { return _scope; }

  /// Every key must name a field, but for "is" and those that the caller has read itself.
  void ReadFields(Record& record, const JsonValue& json, std::initializer_list<std::string_view> otherKeys = {});

  /// The class that "is" names. Without that key it is `usual`, if there is one. It can be made.
  static const Type& ReadClass(const JsonValue& json, const Type* usual = nullptr);

  /// What a reference names: "#Lid", "art/toys/ball", "templates/box#Lid", or an asset written in place. Null for null.
  Object* ReadReference(const JsonValue& json, const Object::Test& isWanted, const std::type_info& wanted);

  /// Runs `read`; an error in it becomes a ContentError that names this key or index as its place.
  template <class Place, class Read>
  static void Within(const Place& place, Read read) {
    try {
      read();
    } catch (const std::exception& error) {
      FailWithin(place, error);
    }
  }

 protected:
  /// The asset of this path; its fields need not be read yet. Null when there is none.
  virtual Object* FindAsset(std::string_view /*path*/) { return nullptr; }
  /// What a field gets instead of something in another asset that isn't there. Throws, unless a reader knows better.
  virtual Object* ReplaceMissing(const JsonValue& json, const Object::Test& isWanted);
  /// Makes and reads an asset that is written in place of its path, and owns it.
  virtual Object* ReadAssetInPlace(const Type& type, const JsonValue& json);

 private:
  Object* FindNamed(std::string_view name);

  [[noreturn]] static void FailWithin(std::string_view key, const std::exception& error);
  [[noreturn]] static void FailWithin(size_t index, const std::exception& error);

  Object* _scope = nullptr;
};

}  // namespace Engine
