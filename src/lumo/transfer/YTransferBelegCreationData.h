#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/trade/YAnschrift.h"

// What the user has chosen for a transfer document that he makes by hand.
class Y_TransferBelegCreationData : public IObject {
  Y_CLASS(Y_TransferBelegCreationData)
  bool IsOutBeleg() const { return m_ausgehend; }
  bool IsInBeleg() const { return !m_ausgehend; }
  void SetOutBeleg(bool ausgehend) { m_ausgehend = ausgehend; }
  Y_FIELD(Y_AtVKBelegArt, BelegArt)
  Y_FIELD(Y_LStringW, BelegNummer)
  Y_FIELD(Y_LStringW, BelegBezeichnung)
  Y_FIELD(Y_Date, BelegDatum)
  Y_FIELD(X_Id, ReferenzBelegId)
  Y_FIELD(X_Id, UebernahmeBelegId)  // whose positions it takes over
  bool HasReferenzBeleg() const { return !m_ReferenzBelegId.IsNull(); }
  bool HasUebernahmeBeleg() const { return !m_UebernahmeBelegId.IsNull(); }

  // The receiver, as the partner module knows him. False: nothing has changed.
  bool AssignEmpfaenger(IWorkSpace* workSpace, const Y_ID& gp, Y_Error& error);
  bool HasEmpfaenger() const { return !m_empfaengerId.IsNull(); }
  const X_Id& GetEmpfaengerId() const { return m_empfaengerId; }
  const X_String& GetEmpfaengerNummer() const { return m_empfaengerNummer; }
  const Y_Anschrift& GetEmpfaengerAnschrift() const { return m_empfaengerAnschrift; }
  Y_FIELD(X_String, TransferNummer)  // by which he knows this company

 protected:
  bool SetEmpfaengerData(const Y_ExchangeItemClass& partner, Y_Error& error);

 private:
  bool m_ausgehend = true;
  X_Id m_empfaengerId;
  X_String m_empfaengerNummer;
  Y_Anschrift m_empfaengerAnschrift;
};
