/*
 * Turns an account, and a change of its balance, into one line of readable text; for a missing
 * account the change prints an empty string, beside the old balance.
 */
#include "game/serialization/UserEntity.h"

#include "engine/core/Format.h"

namespace Corvane::Enterprise {

std::string CurrencyAccount::ToString() const {
  return Format("[CurrencyAccount: Id={0}, Balance={1}, CumulativeDebit={2}, CumulativeCredit={3}]", Id, Balance,
                CumulativeDebit, CumulativeCredit);
}

std::string DescribeBalanceChange(const Shared<CurrencyAccount>& account, int64_t oldBalance) {
  return Format("[CurrencyBalanceChangeEvent: Account={0}, OldBalance={1}]", account ? account->ToString() : "",
                oldBalance);
}

}  // namespace Corvane::Enterprise
