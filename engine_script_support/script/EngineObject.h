#pragma once
#include "engine_script_support/script/Table.h"

namespace kx::engine {

// An object of the engine as scripts see it: the functions and constants of its class, and fields that scripts may
// keep in it.
class EngineObject {
 public:
  explicit EngineObject(TableRef type = nullptr) : m_type(std::move(type)) {}
  virtual ~EngineObject() = default;

  Any get(const Any& key) const {
    Any own = fields.own(key);
    return own.isNil() && m_type ? m_type->get(key) : own;
  }
  const TableRef& type() const { return m_type; }

  Table fields;

 private:
  TableRef m_type;
};
using Object = std::shared_ptr<EngineObject>;

}  // namespace kx::engine
