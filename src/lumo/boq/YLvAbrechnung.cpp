/*
 * Ties the billing table to the shared document logic: setting it, copying it and passing it to
 * and from the stored forms. A null table is refused before anything changes. Otherwise table,
 * owner and formulas are in place before NachNeuerTabelle runs, and a false from there does not
 * bring the old table back.
 */
#include "lumo/boq/YLvAbrechnung.h"

#include "lumo/deductions/YAbrTab.h"
#include "lumo/documents/YBelegTeil.h"

Y_LvAbrechnung::Y_LvAbrechnung(const Y_ID& kid) : Y_LvBeleg(kid, Y_AtVKBelegArt::LvAbrechnung()) {}
Y_LvAbrechnung::Y_LvAbrechnung(Y_VkVorgang* vorgang) : Y_LvBeleg(vorgang, Y_AtVKBelegArt::LvAbrechnung()) {}
Y_LvAbrechnung::~Y_LvAbrechnung() = default;

Y_AbrTab* Y_LvAbrechnung::GetLvAbrechnungDaten() const { return YGetTeil(m_abrTab, this); }
bool Y_LvAbrechnung::ContainsPositionen() const { return !GetLvAbrechnungDaten()->IsEmpty(); }

bool Y_LvAbrechnung::SetLvAbrechnungDaten(std::unique_ptr<Y_AbrTab> table) {
  return SetLvAbrechnungDaten(std::move(table), m_formeln);
}
bool Y_LvAbrechnung::SetLvAbrechnungDaten(std::unique_ptr<Y_AbrTab> table, const Y_LvPreisKalkSettings& formeln) {
  if (!table) return false;
  m_abrTab = std::move(table);
  m_abrTab->SetOwner(this);  // it may be a copy of another one's
  m_formeln = formeln;
  return NachNeuerTabelle();
}

// The counters stay at zero whatever the table holds, and the status is determined from that.
bool Y_LvAbrechnung::AktualisiereStatusDaten() {
  m_stkZahl = 0;
  m_zaehler.Reset();
  DetermineUebernahmeStatus();
  return true;
}

bool Y_LvAbrechnung::ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) {
  return ReUebergebePositionenAnBeleg(vorgaenger, geaendert, {});  // no line has pieces
}

// The other document must be a billing as well; its table is copied, not shared.
void Y_LvAbrechnung::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_LvBeleg::CopyBaseDataFrom(other);
  m_abrTab = other.GetLvAbrechnung()->GetLvAbrechnungDaten()->CreateCopy(this);
}

void Y_LvAbrechnung::TabellenFields(Y_Fields& f) { YTeilField(f, m_abrTab, this); }
bool Y_LvAbrechnung::TabelleToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  return GetLvAbrechnungDaten()->ToExchangeItem(&item, info);
}
bool Y_LvAbrechnung::TabelleFromItem(const Y_ExchangeItem& item, Y_ExchangeContainerInfo* info) {
  return GetLvAbrechnungDaten()->FromExchangeItem(&item, info);
}
