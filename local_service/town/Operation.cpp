/*
 * Takes a price from the balance of whoever asks, if it covers it; 50 coins pay 50 and leave 0.
 */
#include "local_service/town/Operation.h"

namespace kx::service {

double coinsOf(const Request& request) { return request.person["balance"].num(); }

bool pay(const Request& request, double coins) {
  const double left = coinsOf(request) - coins;
  if (left < 0) return false;
  Record person = request.person;
  person.set("balance", left);
  return true;
}

}  // namespace kx::service
