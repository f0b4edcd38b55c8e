#include "platform/trade/YSkontoZahlung.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YItemParts.h"
#include "platform/core/YMakeString.h"

int Y_Skontoeintrag::GetFaelligkeitsTage() const {
  constexpr double hoechstens = 1e6;  // days from outside may be more than an int holds
  return m_tage > 0 ? int(std::min(m_tage, hoechstens)) : 0;
}
void Y_Skontoeintrag::SetFaelligkeitsDatum(const Y_Date& belegDatum) {
  m_faelligkeit = belegDatum.AddDays(GetFaelligkeitsTage());
}
void Y_Skontoeintrag::Fields(Y_Fields& f) {
  f.Version(L"Y_Skontoeintrag", 1);
  f(L"skontosatz", m_satz);
  f(L"skontotage", m_tage);
}

bool Y_SkontoZahlung::IsEmpty() const {
  return m_eintraege.IsEmpty() && m_NettoTage.IsNull() && m_textRechnung.IsEmpty() && m_textAuftrag.IsEmpty();
}

void Y_SkontoZahlung::SetNettoFaelligkeitsDatum(const Y_Date& belegDatum) {
  m_nettoFaelligkeit = belegDatum.AddDays(m_NettoTage.GetValue());
}

bool Y_SkontoZahlung::RemainLanguages(const Y_String_Set& isoSprachen) {
  return m_textRechnung.RemainLanguages(isoSprachen) && m_textAuftrag.RemainLanguages(isoSprachen);
}

void Y_SkontoZahlung::Fields(Y_Fields& f) {
  f.Version(L"Y_SkontoZahlung", 1);
  f(L"nettotage", m_NettoTage);
  f(L"zahlungsreferenz", m_ZahlungsReferenzErmittlungsArt);
  f({}, m_eintraege);  // the item form has other names for these
  f(L"textrechnung", m_textRechnung);
  f(L"textauftrag", m_textAuftrag);
}

bool Y_SkontoZahlung::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel || !Y_Record::ToExchangeItem(item, info)) return false;
  const auto* const skontoInfo = dynamic_cast<const Y_SkontoZahlungsExchangeContainerInfo*>(info);
  const bool mitBetraegen = skontoInfo && skontoInfo->MitBetraegen();
  if (mitBetraegen) {
    ziel->AddItem(L"nettodatum", m_nettoFaelligkeit);
    ziel->AddItem(L"summebrutto", m_SummeBrutto);
    ziel->AddItem(L"summeskonto", m_SummeSkonto);
  }
  auto& eintraege = ziel->AddNew<Y_ExchangeItemSequence>(L"skontoeintraege");
  for (const Y_Skontoeintrag& eintrag : m_eintraege) {
    auto& ein = eintraege.AddNew<Y_ExchangeItemClass>(L"skontoeintrag");
    ein.AddItem(L"skontosatz", eintrag.GetProzentSatz().GetValue());
    ein.AddItem(L"skontotage", eintrag.GetFaelligkeitsTage());
    if (!mitBetraegen) continue;
    ein.AddItem(L"skontodatum", eintrag.GetFaelligkeitsDatum());
    ein.AddItem(L"skontobetrag", eintrag.GetSkontoBetrag());
    ein.AddItem(L"zahlbetrag", eintrag.GetSummeBrutto());
  }
  return true;
}

bool Y_SkontoZahlung::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const quelle = YItemClass(item);
    if (!quelle || !Y_Record::FromExchangeItem(item, info)) return false;
    const Y_ExchangeItemSequence* const eintraege = quelle->GetItemSequence(L"skontoeintraege");
    if (!eintraege) return true;
    m_eintraege.RemoveAll();
    for (const auto& ein : *eintraege) {
      const Y_ExchangeValue* const satz = YItemValue(ein, L"skontosatz");
      const Y_ExchangeValue* const tage = YItemValue(ein, L"skontotage");
      if (!satz || !tage) return false;
      m_eintraege.AddTail(
          Y_Skontoeintrag(Y_Prozent(satz->Get<X_Double>().GetValue()), tage->Get<X_Double>().GetValue()));
    }
    return true;
  });
}

// --- print fields: those of the whole, then those of each entry as "SKONTO_<number from 1>_<name>" ---
namespace {
struct NettoFeld {
  Y_LStringW name;
  bool nurRechnung;
  void (*fuelle)(const Y_SkontoZahlung& zahlung, Y_FieldValue& wert);
};
struct SkontoFeld {
  Y_LStringW name;
  bool nurRechnung;
  void (*fuelle)(const Y_Skontoeintrag& eintrag, Y_FieldValue& wert);
};
constexpr NettoFeld s_nettoFelder[] = {
    {L"NETTO_TAGE", false,
     [](const Y_SkontoZahlung& zahlung, Y_FieldValue& wert) {
       if (!zahlung.GetNettoTage().IsNull()) wert.SetInt32Value(zahlung.GetNettoTage().GetValue());
     }},
    {L"NETTO_DATUM", true,
     [](const Y_SkontoZahlung& zahlung, Y_FieldValue& wert) {
       if (zahlung.GetNettoFaelligkeitsDatum().IsValid()) wert.SetDateValue(zahlung.GetNettoFaelligkeitsDatum());
     }},
    {L"SUMME_BRUTTO", true,
     [](const Y_SkontoZahlung& zahlung, Y_FieldValue& wert) { wert.SetCurrencyValue(zahlung.GetSummeBrutto()); }},
};
constexpr SkontoFeld s_skontoFelder[] = {
    {L"PROZENT", false,
     [](const Y_Skontoeintrag& eintrag, Y_FieldValue& wert) {
       wert.SetDoubleValue(eintrag.GetProzentSatz().GetValue());
     }},
    {L"TAGE", false,
     [](const Y_Skontoeintrag& eintrag, Y_FieldValue& wert) { wert.SetInt32Value(eintrag.GetFaelligkeitsTage()); }},
    {L"DATUM", true,
     [](const Y_Skontoeintrag& eintrag, Y_FieldValue& wert) {
       if (eintrag.GetFaelligkeitsDatum().IsValid()) wert.SetDateValue(eintrag.GetFaelligkeitsDatum());
     }},
    {L"BETRAG", true,
     [](const Y_Skontoeintrag& eintrag, Y_FieldValue& wert) { wert.SetCurrencyValue(eintrag.GetSkontoBetrag()); }},
    {L"ZAHLBETRAG", true,
     [](const Y_Skontoeintrag& eintrag, Y_FieldValue& wert) { wert.SetCurrencyValue(eintrag.GetSummeBrutto()); }},
};

Y_LStringW GetSkontoKey(int nummer, const SkontoFeld& feld) {
  return L"SKONTO_" + MakeString(nummer) + L"_" + feld.name;
}

std::unique_ptr<Y_FieldContainerDef> CreateDef(const Y_LStringW& name, int anzahlEintraege, bool rechnung) {
  auto def = std::make_unique<Y_FieldContainerDef>(name);
  for (const NettoFeld& feld : s_nettoFelder)
    if (rechnung || !feld.nurRechnung) def->AddField(feld.name);
  for (int nummer = 1; nummer <= anzahlEintraege; ++nummer)
    for (const SkontoFeld& feld : s_skontoFelder)
      if (rechnung || !feld.nurRechnung) def->AddField(GetSkontoKey(nummer, feld));
  return def;
}
}  // namespace

std::unique_ptr<Y_FieldContainerDef> Y_SkontoZahlung::CreateFieldContainerDefForRechnung() const {
  return CreateDef(L"Y_SkontoZahlung_Rechnung", m_eintraege.Anzahl(), true);
}
std::unique_ptr<Y_FieldContainerDef> Y_SkontoZahlung::CreateFieldContainerDefForAngebotAuftrag() const {
  return CreateDef(L"Y_SkontoZahlung_Auftrag", m_eintraege.Anzahl(), false);
}

bool Y_SkontoZahlung::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                         Y_FieldContainerInfo*) const {
  item.EmptyValue();
  for (const NettoFeld& feld : s_nettoFelder) {
    if (key.CompareNoCase(feld.name) != 0) continue;
    feld.fuelle(*this, item.GetValue());
    return true;
  }
  for (int nummer = 1; nummer <= m_eintraege.Anzahl(); ++nummer) {
    for (const SkontoFeld& feld : s_skontoFelder) {
      if (key.CompareNoCase(GetSkontoKey(nummer, feld)) != 0) continue;
      feld.fuelle(m_eintraege[nummer - 1], item.GetValue());
      return true;
    }
  }
  return false;
}
