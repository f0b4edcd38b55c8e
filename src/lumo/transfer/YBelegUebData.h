#pragma once
#include "lumo/status/YPosUebData.h"
#include "platform/appfw/YAtVKBelegArt.h"

// A document that is to be taken over: which of its positions, and which components along with them.
class Y_BelegUebData {
 public:
  Y_FIELD(X_Id, BelegId)
  Y_FIELD(X_Id, VorgangId)  // null: of the same process
  Y_FIELD(Y_LStringW, BelegNummer)
  Y_FIELD(Y_AtVKBelegArt, BelegArt)
  bool WithUebernahme() const { return !m_BelegId.IsNull(); }
  bool IsUebernahmeAusFremdVorgang() const { return !m_VorgangId.IsNull(); }

  Y_FIELD(Y_String_Array, Komponents)
  void AddKomponent(const Y_LStringW& name) { m_Komponents.AddTail(name); }
  void RemoveAllKomponents() { m_Komponents.RemoveAll(); }
  bool ContainsKomponent(const Y_LStringW& name) const {  // whatever its case
    return std::ranges::any_of(m_Komponents, [&](const Y_LStringW& eine) { return eine.CompareNoCase(name) == 0; });
  }

  Y_FIELD(Y_PosUebDataListe, UebernahmePositionen)
  bool HasUebernahmePositionen() const { return !m_UebernahmePositionen.IsEmpty(); }
};
