/*
 * Declares a small recorder that is made on the spot for each event and holds nothing but a
 * reference.
 */
#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// What is counted of somebody's way through the questions.
class RecordLog {
 public:
  explicit RecordLog(const NimbusContext& nimbus) : m_nimbus(nimbus) {}
  void logPageExposure() const;
  void logPageExit() const;
  void enter() const;
  void produce() const;
  void labelSelector(std::string_view question, std::string_view option) const;

 private:
  void click(std::string_view requireId, std::string_view action, const Value& args = Value::map()) const;
  // Not owned: the context has to outlive the recorder.
  const NimbusContext& m_nimbus;
};

}  // namespace kx::nimbus
