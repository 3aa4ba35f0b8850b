#pragma once

#include "engine/core/Format.h"
#include "engine/types/Fields.h"
#include "engine/types/Kinship.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A class that is T or derives from it. Content writes its name, and the bake checks that.
template <class T>
class SerializedType {
 public:
  const Type& GetType() const {
    if (!_type) ThrowNullReference();
    return *_type;
  }

  friend void ReadContent(SerializedType& value, const JsonValue& json, ContentReader&) {
    const Type* type = Type::Find(json.AsString());
    if (!type || !DerivesFrom(*type, TypeOf<T>())) {
      throw ContentError(Format("Type {0} is not a subclass of {1}", json.AsString(), TypeOf<T>().GetName()));
    }
    value._type = type;
  }

 private:
  const Type* _type = nullptr;
};

}  // namespace Corvane::World
