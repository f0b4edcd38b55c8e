/*
 * Carries the data of a tender into a bill of quantities. DoWork keeps the source and lets the
 * document call back by its kind, which leads to VisitLeistungsVerzeichnis; that reads heading,
 * formats, sender, texts and table in turn. A part missing from the source is no failure, except
 * that the table is left to its own reader. A part that fails makes the result false but does not
 * keep the later ones from being read.
 */
#include "lumo/boq/YBelegLvDatenEinleser.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/import/YPosTabLvDatenEinleser.h"
#include "platform/appfw/YRequired.h"

using Einleser = Y_BelegLvDatenEinleser;
using Lv = Y_LeistungsVerzeichnis;

bool Einleser::DoWork(IBeleg* beleg, Y_ExchangeItem* daten) {
  m_quelle = YItemClass(daten);
  // Asked again at the end, since an abort during the visit must not count as success, though the
  // bill may be partly filled by then.
  return beleg && m_quelle && !HasToAbort() && beleg->Visit(*this) && !HasToAbort();
}

bool Einleser::VisitLeistungsVerzeichnis(Lv* lv) {
  if (!lv || !m_quelle) return false;
  ReadKopf(*lv);
  ReadFormate(*lv);
  // From here on &= collects the results without skipping a call, as && would after the first
  // failure.
  bool erfolg = ReadAbsender(*lv);
  erfolg &= ReadText(*lv, L"vortext", &IBeleg::SetMultiLanguageVortext);
  erfolg &= ReadTabelle(*lv);
  erfolg &= ReadText(*lv, L"nachtext", &IBeleg::SetMultiLanguageNachtext);
  return erfolg;
}

void Einleser::ReadKopf(Lv& lv) const {
  if (Y_LStringW text; YReadValue(*m_quelle, L"vorgang_nr", text)) lv.SetProjektNr(text);
  if (Y_LStringW text; YReadValue(*m_quelle, L"vorgang_bez", text)) lv.SetProjektDesc(text);
  if (Y_LStringW text; YReadValue(*m_quelle, L"beleg_nr", text)) lv.SetGaebNr(text);
  if (Y_LStringW text; YReadValue(*m_quelle, L"beleg_bez", text)) lv.SetGaebDesc(text);
  Y_LStringW zeilen;
  // Goes by what the bill has now, so values the tender lacks keep their place: "P1", "", "L7" and
  // "Roof" give "P1||L7|Roof".
  for (const Y_LStringW& zeile : {lv.GetProjektNr(), lv.GetProjektDesc(), lv.GetGaebNr(), lv.GetGaebDesc()})
    zeilen = zeilen.IsEmpty() ? zeile : zeilen + L"|" + zeile;
  lv.SetBezeichnung(zeilen, L"|");
}

// Those that the tender leaves out, or that are damaged, stay as a new bill has them.
void Einleser::ReadFormate(Lv& lv) const {
  // Reads into a fresh object, which reaches the bill only if all of it could be read.
  const auto lies = [&](const Y_LStringW& key, Y_Record& teil) {
    return m_quelle->GetItem(key) && teil.FromExchangeItem(m_quelle->GetItem(key));
  };
  if (Y_LStringW key; YReadValue(*m_quelle, L"key", key)) lv.SetGaebId(key);
  if (Y_LvTabNummerFormat format; lies(L"gliederungsformat", format)) lv.SetLvTabNummerFormat(format);
  if (Y_LvTabEpSplitInfo anteile; lies(L"einheitspreisanteile", anteile)) lv.SetLvTabEpSplitInfo(anteile);
}

bool Einleser::ReadAbsender(IBeleg& beleg) {
  const Y_ExchangeItemClass* const absender = m_quelle->GetItemClass(L"absender");
  if (!absender) return true;
  Y_Anschrift anschrift;
  // Leaves before anything is set, so a damaged address changes neither address nor contacts.
  if (!ImportiereAnschrift(anschrift, absender, m_error)) return false;
  Y_ItKontaktListe kontakte;
  for (const auto& art : {Y_AtVerbindungsArt::Phone(), Y_AtVerbindungsArt::Fax(), Y_AtVerbindungsArt::EMail()})
    if (Y_LStringW wert; YReadValue(*absender, art.Get(), wert)) kontakte.AddTail({art, wert});
  beleg.SetAnschrift(anschrift);
  return beleg.SetItKontakte(kontakte);
}

bool Einleser::ReadText(IBeleg& beleg, const Y_LStringW& key, bool (IBeleg::*setze)(const Y_MultiLanguageRTFText&)) {
  const Y_ExchangeItem* const item = m_quelle->GetItem(key);
  Y_MultiLanguageRTFText text;
  return !item || (text.FromExchangeItem(item) && (beleg.*setze)(text));
}

bool Einleser::ReadTabelle(Lv& lv) {
  // The reader fills a copy, which replaces the bill's table only on success; otherwise the old
  // one stays and the reader's error is passed on.
  auto table = lv.GetLeistungsVerzeichnisDaten()->CreateCopy(nullptr);
  Y_PosTabLvDatenEinleser einleser(m_quelle, m_thread);
  if (einleser.DoWork(table.get())) return lv.SetLeistungsVerzeichnisDaten(std::move(table));
  return YFail(m_error, einleser.GetError());
}
