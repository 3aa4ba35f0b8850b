#pragma once

#include <string_view>

#include "engine/timeline/ReferenceResolver.h"
#include "engine/types/FieldForms.h"

namespace Engine {

/// Reads a reference as one to a certain class.
using ReferenceReader = Ref<Object> (*)(const JsonValue& json, ContentReader& reader);

template <class T>
Ref<Object> ReadReferenceTo(const JsonValue& json, ContentReader& reader) {
  Ref<T> reference;
  ReadContent(reference, json, reader);
  return reference;
}

int GetExposedId(std::string_view name);
/// For ExposedReference: lets the timeline that is being read know the name, and answers its id.
int ReadExposedName(const JsonValue& json, ContentReader& reader, ReferenceReader read);

/// How a clip names an object that differs from one director to the next. In content it is "#Path" as seen from the
/// director's object, or a plain name that each director gives its meaning.
template <class T>
class ExposedReference {
 public:
  Ref<T> Resolve(const Shared<IReferenceResolver>& resolver) const {
    return _id && resolver ? resolver->GetReferenceValue(*_id).template As<T>() : nullptr;
  }

  friend void ReadContent(ExposedReference& reference, const JsonValue& json, ContentReader& reader) {
    reference._id.reset();
    if (!json.IsNull()) reference._id = ReadExposedName(json, reader, &ReadReferenceTo<T>);
  }

 private:
  std::optional<int> _id;
};

}  // namespace Engine
