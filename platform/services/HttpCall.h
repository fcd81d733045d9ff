#pragma once
#include <cstdint>
#include <functional>

#include "platform/services/HttpTransport.h"
#include "platform/time/Lifetime.h"

namespace kx {

class Loop;

// Runs one exchange to its only end: what the server answers, or an answer without a status after so many seconds of
// silence. It depends on nobody but the phone.
void callHttp(Loop& loop, HttpTransport& http, HttpExchange exchange, double patience,
              HttpTransport::Listener listener);

}  // namespace kx
