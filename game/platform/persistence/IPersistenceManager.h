#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

FLAGS_ENUM(PersistenceType, Disk = 1, Backend = 2, Cloud = 4, All = Disk | Backend | Cloud);

/// Keeps the record of the user's state. U is the application's kind of UserEntity.
template <class U>
class IPersistenceManager {
 public:
  virtual ~IPersistenceManager() = default;

  virtual Shared<U> GetUserEntity() const = 0;
  /// The record goes to the device, whatever else the type asks for.
  virtual void Save(PersistenceType persistenceType) = 0;
};

}  // namespace Corvane::Enterprise
