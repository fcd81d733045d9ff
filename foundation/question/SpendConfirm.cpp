/*
 * Guards a purchase with a question that the user can silence. The preference under the question's
 * key holds a date as text, and the purchase goes through unasked while that text is today's local
 * date or ForGood. Both agreeing answers store such a text before they pay; cancelling stores
 * nothing.
 */
#include "foundation/question/SpendConfirm.h"

#include <string>

#include "foundation/question/QuestionCard.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/TextStore.h"

namespace kx {
namespace {

// Texts are only compared for equality, so ForGood just has to be one that no real day formats to.
constexpr std::string_view ForGood = "9999-99-99";

std::string today(const PageHost& page) { return page.host().localDate("%Y-%m-%d"); }
std::string forGood(const PageHost&) { return std::string(ForGood); }

}  // namespace

bool isSpendSilent(const PageHost& page, std::string_view key) {
  const std::string silent = page.host().preferences.get(key, "");
  return silent == today(page) || silent == ForGood;
}

QuestionCard* confirmSpend(PageHost& page, std::string_view key, std::string_view question, const LifeSign& owner,
                           std::function<void()> pay) {
  if (isSpendSilent(page, key)) return pay(), nullptr;

  // Midnight may pass while the question stands.
  const auto choice = [&](std::string_view text, std::string (*until)(const PageHost& page)) {
    // The key is copied because the caller's view may be gone by the time of the tap.
    return QuestionCard::Answer{std::string(text), [&page, key = std::string(key), until, owner, pay] {
                                  // Once the owner has ended, a late tap neither silences the
                                  // question nor pays.
                                  if (!owner.on()) return;
                                  page.host().preferences.set(key, until(page));
                                  pay();
                                }};
  };
  return &ask(page,
              {.message = question,
               .answers = {choice("确认，今日不再提示", today), choice("确认，以后均不再提示", forGood), {"取消", {}}},
               .stacked = true});
}

}  // namespace kx
