#pragma once

namespace Engine {

class Fields;
class Operations;

/// Base of everything that is authored in content. A class names its fields by FIELDS (engine/types/Fields.h).
class Record {
 public:
  virtual ~Record() = default;

  virtual void VisitFields(Fields&) {}
  static void ListOperations(Operations&) {}
};

}  // namespace Engine
