#pragma once
#include <cstdint>
#include <functional>

#include "platform/services/HttpTransport.h"

namespace kx {

class Loop;

// Runs one exchange to its end, which comes exactly once: the server's answer, or an answer without a status after
// `patience` seconds of silence. It needs no client and no page.
void callHttp(Loop& loop, HttpTransport& http, HttpExchange exchange, double patience,
              HttpTransport::Listener listener);

}  // namespace kx
