#pragma once
#include "lumo/measures/YMass.h"
#include "platform/core/YError.h"

// Computes the formula measures of a quantity anew.
class Y_TeilMengenAktualisierer : public IMassVisitor {
  Y_CLASS(Y_TeilMengenAktualisierer)
  Y_TeilMengenAktualisierer(Y_MassListe& masse, const Y_PosTabEntryListe* entries, bool mitStueck)
      : m_masse(masse), m_entries(entries), m_mitStueck(mitStueck) {}
  bool DoWork();                                    // all of them; false: one or more failed, see the error
  bool IsGeaendert() const { return m_geaendert; }  // a value is another one now
  const Y_Error& GetError() const { return m_error; }
  bool VisitFormelMass(Y_FormelMass& mass) override;

 private:
  Y_MassListe& m_masse;
  const Y_PosTabEntryListe* m_entries;  // what the formulas refer to; may be null
  bool m_mitStueck;                     // what they refer to counts with all its pieces
  bool m_geaendert = false;
  Y_Error m_error;
};
