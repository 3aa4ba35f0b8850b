#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

ENUM(PromoSurface, GameWall, WelcomeScreen, Hub);

/// Base of all that is promoted on the game wall, the welcome screen or the hub.
class PromoOffer {
 public:
  virtual ~PromoOffer() = default;

  virtual Text GetId() const = 0;
  virtual Text GetName() const = 0;
  virtual Text GetIconUrl() const { return nullptr; }
  virtual PromoSurface GetSurface() const = 0;
  virtual bool IsAppInstalled() const { return _isAppInstalled; }
  void SetIsAppInstalled(bool isAppInstalled) { _isAppInstalled = isAppInstalled; }

  virtual std::string ToString() const;

 private:
  bool _isAppInstalled = false;
};

/// The signed parameters by which a store attributes an installation to an offer.
struct SKAdNetworkData {
  Text nonce;
  Text adNetworkVersion;
  int campaignID = 0;
  int64_t sourceAppID = 0;
  int64_t advertisedAppID = 0;
  Text signature;
  int fT = 0;  // fidelity type
  int64_t timestamp = 0;

  template <class Json>
  void Members(Json& json) {
    json("n", nonce)("sNV", adNetworkVersion)("cId", campaignID)("sAIId", sourceAppID)("aAIId", advertisedAppID);
    json("s", signature)("fT", fT)("t", timestamp);
  }
};

}  // namespace Corvane::Enterprise
