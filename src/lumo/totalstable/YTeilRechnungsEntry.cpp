/*
 * Keeps the amounts of a partial invoice that a totals line deducts, for partner and company, and
 * moves them to and from storage and exchange items. The setters fill m_rechnung, and the
 * deduction of the line follows from the net lists. Both forms also accept an older layout with
 * one VAT key and plain amounts: it is collected in an AlteForm, which Transfer turns into today's
 * VAT data and net lists.
 */
#include "lumo/totalstable/YTeilRechnungsEntry.h"

#include "lumo/totalstable/YSumTabEntryTextManager.h"

void Y_TeilRechnungsEntry::SetNettoSummen(const Y_NettoSummenListe& gp, const Y_NettoSummenListe& mandant) {
  m_rechnung.Gp.Netto = gp;
  m_rechnung.Mandant.Netto = mandant;
  // The deduction is derived from the lists just stored, so they have to be set first. The other
  // setters leave it alone.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) SetAbzug(ansicht, m_rechnung[ansicht].Netto.GetNettoSumme());
}

void Y_TeilRechnungsEntry::SetDienstleistungsNettoSummen(const Y_NettoSummenListe& gp,
                                                         const Y_NettoSummenListe& mandant) {
  m_rechnung.Gp.DienstNetto = gp;
  m_rechnung.Mandant.DienstNetto = mandant;
}

void Y_TeilRechnungsEntry::SetRechnungsBetragMwst(const Y_Currency& gp, const Y_Currency& mandant) {
  m_rechnung.Gp.Mwst = gp;
  m_rechnung.Mandant.Mwst = mandant;
}

void Y_TeilRechnungsEntry::SetRechnungsBetragBrutto(const Y_Currency& gp, const Y_Currency& mandant) {
  m_rechnung.Gp.Brutto = gp;
  m_rechnung.Mandant.Brutto = mandant;
}

bool Y_TeilRechnungsEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  return MakeLangText(Y_TeilRechnungsEntryTextManager(this), text);
}
bool Y_TeilRechnungsEntry::ContainsCriticalTMLangText() const {
  return Y_TeilRechnungsEntryTextManager(this).ContainsCriticalTMLangText();
}

// ---- Stored forms

void Y_TeilRechnungsEntry::Fields(Y_Fields& f) {
  Y_BelegAbzugZeile::Fields(f);
  const int version = f.Version(StaticClassName(), 4);
  // These fields carry no keys, so their order is part of the stored form and must not change.
  f({}, m_belegId);
  f({}, m_doppel, 3);
  if (version < 4) return LoadAlteForm(f);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    f({}, m_rechnung[ansicht].Mwst);
    f({}, m_rechnung[ansicht].Brutto);
    f({}, m_rechnung[ansicht].Netto);
    f({}, m_rechnung[ansicht].DienstNetto);
  }
  f({}, m_mwst);
  f({}, m_mwst2);
}

void Y_TeilRechnungsEntry::Exchange(Y_Fields& f) {
  Y_BelegAbzugZeile::Exchange(f);
  const int version = f.Version(StaticLowerClassName(), 2, f.Required);
  f(L"belegid", m_belegId);
  f(L"doppel", m_doppel);
  // Version 1 shares the two fields above and then goes its own way, with single amounts where the
  // newer form has lists.
  if (version == 1) return ReadAlteForm(f);
  f(L"mwst", m_mwst);
  f(L"mwst2tab", m_mwst2, f.InSequence);
  for (const Y_LumoAnsicht ansicht : y_gpZuerst) {
    f(YKey(ansicht, L"betragmwst"), m_rechnung[ansicht].Mwst);
    f(YKey(ansicht, L"betragbrutto"), m_rechnung[ansicht].Brutto);
    f(YKey(ansicht, L"betraegenetto"), m_rechnung[ansicht].Netto, f.InSequence);
    f(YKey(ansicht, L"dienstleistungsbetraegenetto"), m_rechnung[ansicht].DienstNetto, f.InSequence);
  }
}

// Holds the old values that need converting. VAT and gross amounts are missing here because they
// mean the same in both layouts and are read straight into m_rechnung.
struct Y_TeilRechnungsEntry::AlteForm {
  Y_ID Key;
  Y_Prozent Satz;
  Y_LStringW KurzBez, LangBez;
  Y_SingleLanguageRTFText DruckText;
  Y_JeAnsicht<Y_Currency> SkontoFaehig, Dienstleistung;
};

void Y_TeilRechnungsEntry::LoadAlteForm(Y_Fields& f) {
  AlteForm alt;
  f({}, alt.Key);
  f({}, alt.Satz);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    f({}, m_rechnung[ansicht].Mwst);
    f({}, m_rechnung[ansicht].Brutto);
    f({}, alt.SkontoFaehig[ansicht]);
    f({}, alt.Dienstleistung[ansicht], 2);
  }
  f({}, alt.KurzBez);
  f({}, alt.LangBez);
  f({}, alt.DruckText);
  // After a failed load the values may be incomplete, so they are not carried over into the VAT
  // data and net lists.
  if (!f.HasFailed()) Transfer(alt);
}

void Y_TeilRechnungsEntry::ReadAlteForm(Y_Fields& f) {
  AlteForm alt;
  f(L"mwstprz", alt.Satz);
  f(L"mwstkeyid", alt.Key);
  f(L"mwstkey", alt.KurzBez);
  f(L"mwstlangbez", alt.LangBez);
  f(L"mwstdrucktext", alt.DruckText);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    f(YKey(ansicht, L"betragmwst"), m_rechnung[ansicht].Mwst);
    f(YKey(ansicht, L"betragbrutto"), m_rechnung[ansicht].Brutto);
    f(YKey(ansicht, L"skontofaehigerbetragnetto"), alt.SkontoFaehig[ansicht]);
    f(YKey(ansicht, L"dienstleistungsbetragnetto"), alt.Dienstleistung[ansicht]);
  }
  Transfer(alt);
}

void Y_TeilRechnungsEntry::Transfer(const AlteForm& alt) {
  m_mwst.SetMWSTKeyID(alt.Key);
  m_mwst.SetKurzBez(alt.KurzBez);
  m_mwst.SetLangBez(alt.LangBez);
  m_mwst.SetProzent(alt.Satz.GetValue());
  // The old form has its text in one language, which is added to the texts already there instead
  // of replacing them.
  Y_MultiLanguageRTFText text = m_mwst.GetDruckText();
  text.AddText(alt.DruckText);
  m_mwst.SetDruckText(text);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    // The line holds its deduction as a negative surcharge, while the list holds what was billed:
    // a Zuschlag of -100 becomes a net amount of 100 under the one old key. Neither old form reads
    // m_betraege itself, so the base class has to be read before this.
    m_rechnung[ansicht].Netto =
        Y_NettoSummenListe::CreateFromBetrag(alt.Key, -m_betraege[ansicht].Zuschlag, alt.SkontoFaehig[ansicht]);
    m_rechnung[ansicht].DienstNetto = Y_NettoSummenListe::CreateFromBetrag(alt.Key, alt.Dienstleistung[ansicht], {});
  }
}
