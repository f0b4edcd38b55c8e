// The six kinds of documents that go between companies.
#include "lumo/documents/YAusgehendeAnfrage.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YAusgehenderAustauschBeleg.h"
#include "lumo/documents/YEingehendeAnfrage.h"
#include "lumo/documents/YEingehendeBestellung.h"
#include "lumo/documents/YEingehenderAustauschBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YAnswerScope.h"

// ---- Incoming

Y_EingehendeAnfrage::Y_EingehendeAnfrage(const Y_ID& kid)
    : Y_InTransferBeleg(kid, Y_AtVKBelegArt::EingehendeAnfrage()) {}
Y_EingehendeAnfrage::Y_EingehendeAnfrage(Y_VkVorgang* vorgang)
    : Y_InTransferBeleg(vorgang, Y_AtVKBelegArt::EingehendeAnfrage()) {}

void Y_EingehendeAnfrage::Fields(Y_Fields& f) {
  Y_InTransferBeleg::Fields(f);
  f.Version(ClassName(), 1);
}

Y_EingehendeBestellung::Y_EingehendeBestellung(const Y_ID& kid)
    : Y_InTransferBeleg(kid, Y_AtVKBelegArt::EingehendeBestellung()) {}
Y_EingehendeBestellung::Y_EingehendeBestellung(Y_VkVorgang* vorgang)
    : Y_InTransferBeleg(vorgang, Y_AtVKBelegArt::EingehendeBestellung()) {}

void Y_EingehendeBestellung::Fields(Y_Fields& f) {
  Y_InTransferBeleg::Fields(f);
  f.Version(ClassName(), 1);
}

Y_EingehenderAustauschBeleg::Y_EingehenderAustauschBeleg(const Y_ID& kid)
    : Y_InTransferBeleg(kid, Y_AtVKBelegArt::EingehenderAustauschBeleg()) {}
Y_EingehenderAustauschBeleg::Y_EingehenderAustauschBeleg(Y_VkVorgang* vorgang)
    : Y_InTransferBeleg(vorgang, Y_AtVKBelegArt::EingehenderAustauschBeleg()) {}

void Y_EingehenderAustauschBeleg::Fields(Y_Fields& f) {
  Y_InTransferBeleg::Fields(f);
  f.Version(ClassName(), 1);
  f(L"", m_nachfolgerArt);
}

bool Y_EingehenderAustauschBeleg::BaseDataToExchangeItem(Y_ExchangeItemClass& item,
                                                         Y_ExchangeContainerInfo* info) const {
  if (!Y_InTransferBeleg::BaseDataToExchangeItem(item, info)) return false;
  item.AddItem(L"nachfolgerbelegart", X_String(m_nachfolgerArt.Get()));
  return true;
}

bool Y_EingehenderAustauschBeleg::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item,
                                                           Y_ExchangeContainerInfo* info) {
  YReadValue(item, L"nachfolgerbelegart", m_nachfolgerArt);
  return Y_InTransferBeleg::BaseDataFromExchangeItem(item, info);
}

void Y_EingehenderAustauschBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_InTransferBeleg::CopyBaseDataFrom(other);
  m_nachfolgerArt = other.GetInTransferBeleg()->GetNachfolgerBelegArt();
}

// ---- Outgoing

Y_AusgehendeAnfrage::Y_AusgehendeAnfrage(const Y_ID& kid)
    : Y_LieferantenBeleg(kid, Y_AtVKBelegArt::AusgehendeAnfrage()) {}
Y_AusgehendeAnfrage::Y_AusgehendeAnfrage(Y_VkVorgang* vorgang)
    : Y_LieferantenBeleg(vorgang, Y_AtVKBelegArt::AusgehendeAnfrage()) {}

Y_AusgehendeBestellung::Y_AusgehendeBestellung(const Y_ID& kid)
    : Y_LieferantenBeleg(kid, Y_AtVKBelegArt::AusgehendeBestellung()) {}
Y_AusgehendeBestellung::Y_AusgehendeBestellung(Y_VkVorgang* vorgang)
    : Y_LieferantenBeleg(vorgang, Y_AtVKBelegArt::AusgehendeBestellung()) {}

// The conditions of our customer are not those of our supplier.
bool Y_AusgehendeBestellung::UebernehmeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  if (teil == Y_BelegKopfTeil::Kondition) return UebernehmeObjektKalkulation(vorgaenger);
  if (teil != Y_BelegKopfTeil::Termine) return Y_LieferantenBeleg::UebernehmeKopfTeil(teil, vorgaenger);
  const Y_AnswerScope answers;
  const Y_BelegTerminListe& geplante = vorgaenger.GetPlanungsDaten(false).GetTermine();
  if (!answers.AreCompleteOrReport()) return false;
  Y_BelegTerminListe termine;
  termine.SetLieferTermin(geplante.GetLieferTermin());
  termine.SetMontageTermin(geplante.GetMontageTermin());
  termine.SetRolladenLieferTermin(geplante.GetRolladenLieferTermin());
  SetPlanungsDatenIntern(termine);
  return true;
}

bool Y_AusgehendeBestellung::IsVomDatengeber(const IPositionEntry& position) const {
  return Y_LieferantenBeleg::IsVomDatengeber(position) ||
         position.ContainsDatengeberBasedEntrys(m_datengeberId.ToKid());
}

Y_AusgehenderAustauschBeleg::Y_AusgehenderAustauschBeleg(const Y_ID& kid)
    : Y_OutTransferBeleg(kid, Y_AtVKBelegArt::AusgehenderAustauschBeleg()) {}
Y_AusgehenderAustauschBeleg::Y_AusgehenderAustauschBeleg(Y_VkVorgang* vorgang)
    : Y_OutTransferBeleg(vorgang, Y_AtVKBelegArt::AusgehenderAustauschBeleg()) {}

void Y_AusgehenderAustauschBeleg::Fields(Y_Fields& f) {
  Y_OutTransferBeleg::Fields(f);
  f.Version(ClassName(), 1);
}
