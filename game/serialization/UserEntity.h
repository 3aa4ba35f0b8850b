#pragma once

#include "engine/json/JsonRecord.h"
#include "game/serialization/BackendIapPack.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The account of one virtual currency.
struct CurrencyAccount {
  int64_t Balance = 0;
  int64_t CumulativeCredit = 0;
  int64_t CumulativeDebit = 0;
  Text Id;

  std::string ToString() const;

  template <class Json>
  void Members(Json& json) {
    json("b", Balance)("cC", CumulativeCredit)("cD", CumulativeDebit)("id", Id);
  }
};

std::string DescribeBalanceChange(const Shared<CurrencyAccount>& account, int64_t oldBalance);

/// Tells that the balance of an account has changed. T names the application's currencies.
template <class T>
struct CurrencyBalanceChanged {
  Shared<CurrencyAccount> Account;
  int64_t OldBalance = 0;
  T CurrencyType = {};

  std::string ToString() const { return DescribeBalanceChange(Account, OldBalance); }
};

/// Base of the user state that the framework keeps. It is read only as an application's own kind.
struct UserEntity {
  static constexpr bool CanRead = false;

  OrderedMap<std::string, Shared<CurrencyAccount>> CurrencyAccountsById;
  Text RestoreId;
  int64_t FirstCreatedTimestamp = 0;  // Unix milliseconds
  int64_t LastSaveTimestamp = 0;      // Unix milliseconds
  int64_t MinutesSpentInApp = 0;

  template <class Json>
  void Members(Json& json) {
    json("cVs", CurrencyAccountsById)("rId", RestoreId)("fCT", FirstCreatedTimestamp)("lST", LastSaveTimestamp);
    json("mSIA", MinutesSpentInApp);
  }
};

/// Packs that the server grants, once for each id.
struct Adjustment {
  Text Id;
  List<Shared<BackendRewardPack>> AdjustmentPacks = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("aId", Id)("pRs", AdjustmentPacks);
  }
};

/// The server's answer to an upload of the user state.
template <class U>
struct BackendUserEntity {
  Shared<U> UserEntity;
  int ResponseCode = 0;  // 200 to 299 accept, 406 and 409 reject
  Shared<Enterprise::Adjustment> Adjustment;

  template <class Json>
  void Members(Json& json) {
    json("u", UserEntity)("responseCode", ResponseCode)("aD", Adjustment);
  }
};

// Names that the framework offers to applications; they carry nothing.
struct BackendUserEntityMarkdown {};
template <class U>
struct EntityEventHandlers {};

}  // namespace Corvane::Enterprise
