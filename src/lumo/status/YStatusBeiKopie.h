#pragma once
#include <memory>

// Editors work on copies of a line. What is billed, delivered or handed back meanwhile stays so when they come back;
// everything else is as in the copy. So a copy remembers the status that its original had when it was made.
template <class Status>
class Y_StatusBeiKopie {
 public:
  // What is copied is a line of a table, or an editor's copy of one: then both have the same original.
  void Remember(const Y_StatusBeiKopie& quelle, const Status* status, const auto& isZeile) {
    if (quelle.m_vorher && !isZeile()) m_vorher = quelle.m_vorher;
    else m_vorher = status ? std::make_shared<const Status>(*status) : nullptr;
  }

  // The status of the line whose place the copy takes; null: it is no copy
  std::unique_ptr<Status> PutBack(const Status* bearbeitet, const Status* jetzt, const auto&... istAnderswo) const {
    if (!m_vorher || !bearbeitet || !jetzt) return nullptr;
    return jetzt->CreateStateAfterBearbeitung(*m_vorher, *bearbeitet, istAnderswo...);
  }

 private:
  std::shared_ptr<const Status> m_vorher;
};
