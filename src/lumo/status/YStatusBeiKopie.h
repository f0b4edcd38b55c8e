#pragma once
#include <memory>

#include "platform/core/YID.h"

// Editors work on copies of a line. What is billed, delivered or handed back meanwhile stays so when they come back;
// everything else is as in the copy. So a copy remembers the status that its original had when it was made.
template <class Status>
class Y_StatusBeiKopie {
 public:
  struct Herkunft {
    Y_ID Zeile, Beleg;
  };
  // What is copied is a line of a table, or an editor's copy of one: then both have the same original.
  void Remember(const Y_StatusBeiKopie& quelle, const Status* status, const auto& isZeile,
                const Herkunft& herkunft = {}) {
    if (quelle.m_original && !isZeile()) {
      m_original = quelle.m_original;
      m_original->IsWeitergegeben = true;
    } else {
      m_original = status ? std::make_shared<Original>(*status, herkunft) : nullptr;
    }
  }

  Herkunft GetHerkunft() const { return m_original ? m_original->Woher : Herkunft(); }

  // The status of the line whose place the copy takes; null: it is no copy. Whether a piece stands elsewhere takes long
  // to find out. What an editor has added cannot, before its copy has been used for something else.
  std::unique_ptr<Status> PutBack(const Status* bearbeitet, const Status* jetzt, const auto&... istAnderswo) const {
    if (!m_original || !bearbeitet || !jetzt) return nullptr;
    const Status& vorher = m_original->Vorher;
    [[maybe_unused]] const bool auchNeue = std::exchange(m_original->IsWeitergegeben, true);
    return jetzt->CreateStateAfterBearbeitung(vorher, *bearbeitet, [&](const auto& stueck) {
      return (auchNeue || vorher.FindStueck(stueck)) && istAnderswo(stueck);
    }...);
  }

 private:
  struct Original {
    Status Vorher;
    Herkunft Woher;
    bool IsWeitergegeben = false;
  };
  std::shared_ptr<Original> m_original;
};
