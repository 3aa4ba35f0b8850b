#pragma once

#include <vector>

#include "engine/core/Object.h"

namespace Engine {

class Type;

/// While a tree of objects is copied: which copy stands for which original. There is one at a time.
class Relinker {
 public:
  Relinker() = default;
  Relinker(const Relinker&) = delete;
  ~Relinker();

  void Add(const Object& original, Object& copy);
  /// Null for what lies outside the copied tree.
  Object* FindCopy(ObjectId original) const;

  /// Gives `to` the authored fields of `from`. Both are of that type.
  void CopyFields(Record& to, const Record& from, const Type& type) const;

 private:
  std::vector<uint32_t> _slots;
};

}  // namespace Engine
