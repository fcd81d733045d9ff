/*
 * Runs one HTTP exchange against a deadline that each progress report moves forward. The callbacks
 * given to the transport and to the loop hold the call object, so nobody else needs to own it. An
 * answer and a silence lead to the same end.
 */
#include "platform/services/HttpCall.h"

#include <memory>
#include <utility>

#include "platform/time/Loop.h"

namespace kx {
namespace {

class HttpCall : public std::enable_shared_from_this<HttpCall> {
 public:
  HttpCall(Loop& loop, HttpTransport& http, int id, double patience, HttpTransport::Listener listener)
      : m_loop(loop), m_http(http), m_id(id), m_patience(patience), m_listener(std::move(listener)) {}

  void start(HttpExchange exchange) {
    heard();
    watch();
    const auto self = shared_from_this();
    m_http.send(std::move(exchange),
                {[self](std::int64_t received, std::int64_t total) { self->goOn(received, total); },
                 [self](HttpAnswer answer) { self->end(std::move(answer)); }});
  }

 private:
  void heard() { m_silentUntil = m_loop.now() + m_patience; }

  void watch() {
    m_loop.after(m_silentUntil - m_loop.now(), m_life, [self = shared_from_this()] {
      constexpr double Rounding = 1e-3;
      // Progress moves the deadline but not the timer: with a patience of 15 and progress at 14,
      // the timer runs at 15 and waits again until 29. A rest of up to a millisecond counts as
      // over.
      if (self->m_silentUntil - self->m_loop.now() > Rounding) return self->watch();
      self->m_http.drop(self->m_id);
      // A dropped exchange reports nothing, so the end with status 0 has to come from here.
      self->end({});
    });
  }

  void goOn(std::int64_t received, std::int64_t total) {
    heard();
    if (m_listener.progress) m_listener.progress(received, total);
  }

  void end(HttpAnswer answer) {
    m_life.restart();
    // Emptied before the call, so that late progress or a second answer finds no listener.
    const auto listener = std::exchange(m_listener, {});
    if (listener.done) listener.done(std::move(answer));
  }

  Loop& m_loop;
  HttpTransport& m_http;
  const int m_id;
  const double m_patience;
  double m_silentUntil = 0;
  HttpTransport::Listener m_listener;
  Lifetime m_life;
};

}  // namespace

void callHttp(Loop& loop, HttpTransport& http, HttpExchange exchange, double patience,
              HttpTransport::Listener listener) {
  std::make_shared<HttpCall>(loop, http, exchange.id, patience, std::move(listener))->start(std::move(exchange));
}

}  // namespace kx
