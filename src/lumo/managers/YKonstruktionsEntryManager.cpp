/*
 * Brings the attachments and surcharge factors of a construction into line with what the technical
 * module answers, and copies notes and accessories from the position before. The Insert methods
 * add what the answer lists; the Update methods match it through m_anbauten with what is there,
 * and rebuild surcharges with the help of copies, so that typed prices and settings survive.
 * m_position is the position worked on, and an attachment is taken out of m_anbauten when its turn
 * comes. Parts that fail are logged without stopping the others, so the methods for whole lists
 * can return true although single parts failed.
 */
#include "lumo/managers/YKonstruktionsEntryManager.h"

#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/production/YLaufBericht.h"
#include "lumo/settlement/YPosExtensionEntryPreisManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YContains.h"
#include "platform/core/YDouble.h"
#include "platform/core/YStepLog.h"

namespace {
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

template <class T>
bool ReadMandatory(const Y_ExchangeItemClass& data, const Y_LStringW& key, T& wert, Y_ErrorLog& log) {
  return YReadValue(data, key, wert) || YFail(log, L"YAPPFW_ERR_MISSING_XVALUE", {key});
}

// One that cannot take its data does not stop the others. The log names it.
bool TakeTeil(const IPosTabEntry& teil, Y_ErrorLog& log, const std::function<bool(Y_ErrorLog&)>& take) {
  // A log of its own, so that on failure the messages can be joined into one error that names the
  // part. On success what was logged, hints for instance, is passed on.
  Y_ErrorLog eigenes;
  if (take(eigenes)) {
    eigenes.MoveToErrorLog(log);
    return true;
  }
  Y_Error gruende = YAsError(eigenes);
  YNamed(false, gruende, &teil);
  return YFail(log, gruende);
}
}  // namespace

Y_KonstruktionsEntry* Y_KonstruktionsEntryManager::GetKonstruktionsEntry() const {
  return dynamic_cast<Y_KonstruktionsEntry*>(m_position);
}

bool Y_KonstruktionsEntryManager::SetTechnikErrorFromExchangeItem(const Y_ExchangeItem* data, Y_ErrorLog& log) {
  Y_KonstruktionsEntry* konstruktion = GetKonstruktionsEntry();
  return konstruktion &&
         ReadKonstruktionsLog(data, log, [&](const Y_ErrorLog& fehler) { konstruktion->SetTechnikError(fehler); });
}

bool Y_KonstruktionsEntryManager::ReadListe(Y_ExchangeItem* item, const Y_LStringW& flag, const Y_LStringW& key,
                                            std::optional<Elemente>& elemente, Y_ErrorLog& log) const {
  // Three outcomes: false for unreadable data, true with elemente unset where the flag says that
  // there is no list, and true with a vector, perhaps empty, where there is one. The pointers
  // belong to the item and are valid while it lives.
  Y_ExchangeItemClass* data = YItemClass(item);
  bool mitListe = false;
  if (!GetKonstruktionsEntry() || !data || !ReadMandatory(*data, flag, mitListe, log)) return false;
  if (!mitListe) return true;
  Y_ExchangeItemSequence* liste = data->GetItemSequence(key);
  // A promised list that is missing must fail: taken as empty, it would make UpdateAnbauten remove
  // attachments that are still wanted.
  if (!liste) return YFail(log, L"YAPPFW_ERR_MISSING_XITEM", {key});
  elemente.emplace();
  for (const auto& element : *liste) {
    if (!element->GetExchangeItemClass()) return YFail(log, L"YCORE_ERR_XITEM_KIND", {YExcerpt(element->GetName())});
    elemente->push_back(element->GetExchangeItemClass());
  }
  return true;
}

// What nobody has matched of a partner's window is what the module has built from his drawing. The colour of the window
// is not that of its shutter.
void Y_KonstruktionsEntryManager::ReplaceImportierten(IPosExtensionEntry& neu) {
  const bool vomFenster = YGetAnbauId(neu).IsNull();
  for (const IPosExtensionEntry* extension : *m_position->GetPosExtensionListe()) {
    // Both must be of the same kind, attachment or not, and carry the same article number. A new
    // one without an attachment id passes over imported ones that have an id; a new one with an id
    // may replace either.
    if (!extension->IsImported() || extension->IsAnbauEntry() != neu.IsAnbauEntry() ||
        extension->GetArtikelNr() != neu.GetArtikelNr() || (vomFenster && !YGetAnbauId(*extension).IsNull()))
      continue;
    neu.SetNotiz(extension->GetNotiz(L"\n"), L"\n");
    neu.SetStueck(extension->GetStueck());
    // One new extension uses up one imported one, so two imported lines need two new ones. The
    // return is also needed because the deletion changes the list that the loop walks.
    m_position->DeletePosExtension(Y_ID(extension->GetKid()));
    return;
  }
}

// ---- Surcharge factors

bool Y_KonstruktionsEntryManager::InsertZuschlaege(Y_ExchangeItem* data, const Besitzer& besitzer, Y_ErrorLog& log) {
  std::optional<Elemente> elemente;
  if (!ReadListe(data, L"with_zuschlagsliste", L"zuschlaege", elemente, log)) return false;
  for (Y_ExchangeItemClass* element : elemente.value_or(Elemente()))
    InsertZuschlag(*element, besitzer, nullptr, nullptr, log);
  return true;
}

// By its rank it stands behind the other surcharge factors and in front of the first attachment. The profit rate of a
// former one makes its new price where none is given. What is new needs its own, or it would be sold at cost: only what
// costs nothing can do without.
Y_ZuschlagFaktorEntry* Y_KonstruktionsEntryManager::InsertZuschlag(Y_ExchangeItemClass& data, const Besitzer& besitzer,
                                                                   const IPosExtensionEntry* alter,
                                                                   const IPosExtensionEntry* vor, Y_ErrorLog& log) {
  // False in one case: no former surcharge, sk_rech true, a cost price that is not known to be
  // zero, and no vk_preis. With ek_preis 12.00 the missing sales price is thus an error; with
  // ek_preis 0.00 it is not.
  const auto hatPreis = [&](Y_ErrorLog& eigenes) {
    bool vkGegeben = false;
    Y_Currency ekPreis, vkPreis;
    return alter || !YReadValue(data, L"sk_rech", vkGegeben) || !vkGegeben ||
           (YReadValue(data, L"ek_preis", ekPreis) && ekPreis.IsZero()) ||
           ReadMandatory(data, L"vk_preis", vkPreis, eigenes);
  };
  auto neu = Y_PosTabEntryFactory::CreateZuschlagFaktorEntry(m_position);
  neu->SetAnbau(besitzer.typ, besitzer.kid);
  const auto lies = [&](Y_ErrorLog& eigenes) { return neu->SetPosTabEntryData(data, eigenes) && hatPreis(eigenes); };
  // Fails before ReplaceImportierten, so an imported line is not lost for a new one that cannot be
  // made.
  if (!TakeTeil(*neu, log, lies)) return nullptr;
  // Pointer and name are taken before the move: afterwards neu is empty, and a refused insertion
  // may have destroyed the entry that the message must name.
  Y_ZuschlagFaktorEntry* const zuschlag = neu.get();
  const Y_LStringW name = Y_LumoHelper::GetPosTabEntryIdentification(zuschlag);
  ReplaceImportierten(*zuschlag);
  if (vor ? m_position->InsertPosExtension(std::move(neu), vor->GetKid())
          : m_position->AppendPosExtension(std::move(neu)))
    return zuschlag;
  YFail(log, L"STD_ERROR", {name + L" InsertZuschlagsFaktor failed!"});
  return nullptr;
}

bool Y_KonstruktionsEntryManager::UpdateZuschlagsFaktoren(Y_ExchangeItem* data, const X_Bool& neu, Y_ErrorLog& log) {
  const Y_ExchangeItemClass* const konstruktion = YItemClass(data);
  if (!GetKonstruktionsEntry() || !konstruktion) return false;
  Elemente anbauten;
  if (const Y_ExchangeItemSequence* const liste = konstruktion->GetItemSequence(L"anbauten"))
    for (const auto& element : *liste)
      if (element->GetExchangeItemClass()) anbauten.push_back(element->GetExchangeItemClass());
  m_anbauten.AssignUnbekannte(konstruktion, anbauten, log);
  return UpdateZuschlaege(data, nullptr, GetEigeneZuschlaege(), neu, log);
}

bool Y_KonstruktionsEntryManager::UpdateAnbauZuschlagsFaktoren(Y_ExchangeItem* anbauData, const Y_ID& kid,
                                                               const X_Bool& neu, Y_ErrorLog& log) {
  const std::optional<Anbau> anbau = m_anbauten.Take(m_anbauten.FindErsten(kid));
  return anbau && UpdateAnbauZuschlaege(anbauData, *anbau, neu, log);
}

bool Y_KonstruktionsEntryManager::UpdateAnbauZuschlaege(Y_ExchangeItem* anbauData, const Anbau& anbau,
                                                        const X_Bool& neu, Y_ErrorLog& log) {
  const Y_ExchangeItemClass* data = YItemClass(anbauData);
  if (!data) return false;
  return !Y_AnbauZuordnung::IsGeaendert(*data) || UpdateZuschlaege(anbauData, anbau.entry, anbau.zuschlaege, neu, log);
}

bool Y_KonstruktionsEntryManager::UpdateZuschlaege(Y_ExchangeItem* item, const Y_AnbauEntry* anbau,
                                                   const Zuschlaege& bisherige, const X_Bool& neu, Y_ErrorLog& log) {
  // Renews by removal and rebuilding. A list with neu false changes nothing, a list with neu true
  // replaces the former ones, and no list removes them whatever neu says. Single surcharges that
  // fail are logged and do not make the result false.
  const Y_ExchangeItemClass* data = YItemClass(item);
  bool mitListe = false;
  if (!data || !ReadMandatory(*data, L"with_zuschlagsliste", mitListe, log)) return false;
  if (mitListe && !neu.GetValue()) return true;  // without a list there are none any more
  std::optional<Elemente> elemente;
  if (!ReadListe(item, L"with_zuschlagsliste", L"zuschlaege", elemente, log)) return false;
  AlteZuschlaege alte;
  // The copies must be made before the removal, which takes away the entries that bisherige points
  // to. From there on alte is used in its place.
  SaveAnbauZuschlagsFaktorDaten(alte, bisherige);
  // Also found before the removal. The search passes over those in bisherige, so the entry it
  // returns is still there when the new ones are put in front of it.
  const IPosExtensionEntry* vor = FindZuschlagNach(anbau, bisherige);
  GetKonstruktionsEntry()->RemoveExtensionsIf(
      [&](const IPosExtensionEntry& extension) { return YContains(bisherige, extension.GetZuschlagFaktorEntry()); });
  const Besitzer besitzer = anbau ? Besitzer{anbau->GetInputsvcEntryId(), anbau->GetKid()} : Besitzer();
  Zuschlaege neue;
  for (Y_ExchangeItemClass* element : elemente.value_or(Elemente())) {
    Y_LStringW nummer;
    YReadValue(*element, L"zuschlag_kurzbez", nummer);
    // neue grows with the loop, and FindAlten counts in it to pair the second of one number with
    // the second former one.
    const IPosExtensionEntry* const alter = FindAlten(alte, nummer, neue);
    Y_ZuschlagFaktorEntry* zuschlag = InsertZuschlag(*element, besitzer, alter, vor, log);
    if (!zuschlag && alter) zuschlag = KeepZuschlag(*alter, vor);
    if (zuschlag) neue.push_back(zuschlag);
  }
  RestoreZuschlagsFaktorDaten(alte, neue);
  return true;
}

const IPosExtensionEntry* Y_KonstruktionsEntryManager::FindAlten(const AlteZuschlaege& alte, const Y_LStringW& nummer,
                                                                 const Zuschlaege& neue) {
  // Pairs by article number and rank. With two former Z1, the first two new Z1 find theirs at 0
  // and 1; a third has rank 2, which is not below the size 2, and gets null, so InsertZuschlag
  // treats it as new.
  const auto bisherige = alte.find(nummer);
  const auto rang = std::size_t(std::ranges::count(neue, nummer, &IPosTabEntry::GetArtikelNr));
  return bisherige != alte.end() && rang < bisherige->second.size() ? bisherige->second[rang].get() : nullptr;
}

// One that cannot be renewed, for want of its unit, say, stays as it was: the window is no cheaper for that.
Y_ZuschlagFaktorEntry* Y_KonstruktionsEntryManager::KeepZuschlag(const IPosExtensionEntry& alter,
                                                                 const IPosExtensionEntry* vor) {
  // A further copy is inserted, because RestoreZuschlagsFaktorDaten still needs the one in alte.
  std::unique_ptr<IPosExtensionEntry> kopie = alter.CreateCopy(m_position);
  Y_ZuschlagFaktorEntry* const zuschlag = kopie->GetZuschlagFaktorEntry();
  const bool bleibt = vor ? m_position->InsertPosExtension(std::move(kopie), vor->GetKid())
                          : m_position->AppendPosExtension(std::move(kopie));
  return bleibt ? zuschlag : nullptr;
}

// They stand in the order of what they belong to: the construction, then each attachment. Attachments of one type know
// theirs by it.
const IPosExtensionEntry* Y_KonstruktionsEntryManager::FindZuschlagNach(const Y_AnbauEntry* anbau,
                                                                        const Zuschlaege& bisherige) const {
  const std::vector<Y_AnbauEntry*> anbauten = GetKonstruktionsEntry()->GetAnbauten();
  // The construction ranks as -1, attachments by their place in the list. With attachments at 0
  // and 1, new surcharges of attachment 0 go in front of the first one of attachment 1; those of
  // attachment 1 find none behind them, and null has them appended.
  const auto rang = [&](const Y_AnbauEntry* eines) {
    return eines ? std::ranges::find(anbauten, eines) - anbauten.begin() : -1;
  };
  for (const IPosExtensionEntry* extension : *m_position->GetPosExtensionListe()) {
    const Y_ZuschlagFaktorEntry* zuschlag = extension->GetZuschlagFaktorEntry();
    if (zuschlag && !YContains(bisherige, zuschlag) && rang(zuschlag->GetAnbau()) > rang(anbau)) return extension;
  }
  return nullptr;
}

auto Y_KonstruktionsEntryManager::GetEigeneZuschlaege() const -> Zuschlaege {
  return m_position->GetPosExtensionListe()->GetZuschlaege(nullptr);
}

void Y_KonstruktionsEntryManager::SavePosZuschlagsFaktorDaten(AlteZuschlaege& alte) const {
  SaveAnbauZuschlagsFaktorDaten(alte, GetEigeneZuschlaege());
}

void Y_KonstruktionsEntryManager::SaveAnbauZuschlagsFaktorDaten(AlteZuschlaege& alte, const Zuschlaege& bisherige) {
  // Copied without a position, so they outlive the removal. The order within one number is kept,
  // because the index is the rank by which FindAlten and RestoreZuschlagsFaktorDaten pair.
  for (const Y_ZuschlagFaktorEntry* zuschlag : bisherige)
    alte[zuschlag->GetArtikelNr()].push_back(zuschlag->CreateCopy(nullptr));
}

Y_AtArtikelPreisBasis Y_KonstruktionsEntryManager::GetPreisBasis() const {
  return m_position ? m_position->GetPreisBasis() : Y_AtArtikelPreisBasis();
}

// With what was typed into its price basis. A position that changes from prices by hand to our own takes its surcharges
// along: theirs were the prices of the partner who ordered it.
void Y_KonstruktionsEntryManager::RestorePreis(const Y_ZuschlagFaktorEntry& alter, Y_ZuschlagFaktorEntry& neuer) const {
  const Y_ArtikelPreis& vorher = alter.GetArtikelPreis();
  Y_ArtikelPreis& preis = neuer.GetDaten().m_artikelPreis;
  Y_AtArtikelPreisBasis& art = neuer.GetDaten().m_preisBasis;
  const Y_AtArtikelPreisBasis bisher = alter.GetPreisBasis();
  // The former basis is carried over only if the position itself still has the price basis it had
  // before. Otherwise the price that the new data brought stays, and just the discounts and the
  // agreement below are considered.
  if (GetPreisBasis() == m_bisherigeBasis && vorher.GetPreisBasis()) {
    std::unique_ptr<IPreisBasis> basis = vorher.GetPreisBasis()->CreateCopy(nullptr);
    basis->SetPreisDarstTo(preis.GetPreisDarst());
    preis.ChangePreisBasisTo(std::move(basis));
    Y_PosExtensionEntryPreisManager(&neuer).RenewPreisBasis(preis, bisher, false, false, neuer.GetArtikelZeit());
    art = bisher;
    neuer.SetKundenRabattFaehig(alter.IsKundenRabattFaehig());
    neuer.SetSkontoFaehig(alter.IsSkontoFaehig());
  }
  bool changed = false;
  preis.ChangeRabattProzentInternTo(s_mandant, vorher.GetRabattProzentIntern(s_mandant), changed);
  Y_PosTabEntryPreisManager::TakeVereinbartenRabatt(preis, vorher, neuer);
  // An agreement of 100.00 with 5 percent is kept if the new price is again 100.00 at 5 percent;
  // at 101.00 it is not carried over. The test stands behind the two discount calls because it
  // compares the discount that they leave.
  const auto vereinbart = vorher.GetVereinbarung();
  if (vereinbart && preis.GetVkBasisPreis(s_mandant).GetValue() == vereinbart->Mandant.VkBasisPreis &&
      AreDoublesEqual(preis.GetRabattProzentExtern(s_mandant), vorher.GetRabattProzentExtern(s_mandant)))
    preis.SetVereinbarung(vereinbart);  // to the cent, in both currencies
}

// One more than there were is offered and shown like the first.
void Y_KonstruktionsEntryManager::RestoreZuschlagsFaktorDaten(const AlteZuschlaege& alte,
                                                              const Zuschlaege& neue) const {
  std::map<Y_LStringW, std::size_t> gleiche;
  for (Y_ZuschlagFaktorEntry* zuschlag : neue) {
    const auto bisherige = alte.find(zuschlag->GetArtikelNr());
    if (bisherige == alte.end()) continue;
    const std::size_t rang = gleiche[zuschlag->GetArtikelNr()]++;
    const bool gabEs = rang < bisherige->second.size();
    // With two former Z1 and three new ones, the third has rank 2 and gabEs is false. It then
    // follows the first former one in kind, presentation and internal mark, but does not get its
    // own values or its price.
    const Y_ZuschlagFaktorEntry& alter = *bisherige->second[gabEs ? rang : 0]->GetZuschlagFaktorEntry();
    // IsBedarf is not carried over where the position has it itself; IsAlternativ is in either
    // case.
    if (alter.IsAlternativ() || (alter.IsBedarf() && !m_position->IsBedarf()))
      zuschlag->SetPosArt(alter.GetPosArt()->CreateCopy());
    if (gabEs) {
      zuschlag->TakeEigenes(alter);  // its working times may be in its price
      RestorePreis(alter, *zuschlag);
    }
    // A partner's colour is shown as he has it, but for one that is given away here.
    const bool hierUmsonst = alter.GetPreisBasis() != zuschlag->GetPreisBasis() && zuschlag->IsVkUnterdrueckt();
    if (!hierUmsonst) zuschlag->SetPreisDarstellung(alter.GetPreisDarst().Get());
    zuschlag->SetIntern(alter.IsIntern());
  }
}

// ---- Attachments

bool Y_KonstruktionsEntryManager::InsertAnbauten(Y_ExchangeItem* data, Y_ErrorLog& log) {
  std::optional<Elemente> elemente;
  if (!ReadListe(data, L"with_anbautenliste", L"anbauten", elemente, log)) return false;
  // One that fails is in the log; the others are still inserted and the result stays true.
  for (Y_ExchangeItemClass* element : elemente.value_or(Elemente())) InsertAnbau(*element, *YItemClass(data), log);
  return true;
}

bool Y_KonstruktionsEntryManager::InsertAnbau(Y_ExchangeItemClass& data, const Y_ExchangeItemClass& konstruktion,
                                              Y_ErrorLog& log) {
  auto neu = Y_PosTabEntryFactory::CreateAnbauEntry(m_position);
  if (!TakeTeil(*neu, log, [&](Y_ErrorLog& eigenes) { return neu->SetPosTabEntryData(data, eigenes); })) return false;
  // Taxed alike by the module, they stay so when the user has chosen another key for the construction.
  if (Y_ID mwst;
      YReadValue(konstruktion, L"id_mwst", mwst) && neu->GetIdMwstKey() == mwst && m_position->GetIdMwstKey() != mwst) {
    neu->SetMwst(m_position->GetIdMwstKey());
    neu->SetMwst2(m_position->GetIdMwst2Key());
  }
  const Besitzer besitzer{neu->GetInputsvcEntryId(), neu->GetKid()};
  const Y_LStringW name = Y_LumoHelper::GetPosTabEntryIdentification(neu.get());
  ReplaceImportierten(*neu);
  if (!m_position->AppendPosExtension(std::move(neu)))
    return YFail(log, L"STD_ERROR", {name + L" InsertAnbau failed!"});
  // Comes after the attachment has been accepted, so a refused one leaves no surcharges behind.
  // The result is not passed on: the attachment stays even if its surcharges cannot be read.
  InsertZuschlaege(&data, besitzer, log);
  return true;
}

Y_AnbauEntry* Y_KonstruktionsEntryManager::FindAnbauEntry(const Y_ID& kid) {
  const Anbau* const anbau = m_anbauten.FindErsten(kid);
  return anbau ? anbau->entry : nullptr;
}

bool Y_KonstruktionsEntryManager::UpdateAnbau(Y_ExchangeItem* anbauData, Y_ErrorLog& log) {
  Y_ExchangeItemClass* data = YItemClass(anbauData);
  Y_ID kid;
  if (!GetKonstruktionsEntry() || !data || !ReadMandatory(*data, L"id", kid, log)) return false;
  m_anbauten.AssignUnbekannte(nullptr, {data}, log);
  // Find returns a slot for each element, perhaps null, so front is valid for this list of one.
  // Take then removes the match from m_anbauten.
  const std::optional<Anbau> anbau = m_anbauten.Take(m_anbauten.Find({data}).front());
  if (!anbau) return YFail(log, L"ERR_ERR_ANBAU_NOT_FOUND", {kid.ToString()});  // so the texts name it
  return UpdateAnbau(*anbau, Y_KonstruktivTeil::NachAuswertung, true, *data, log);
}

// One that cannot take the data keeps its old ones, and its surcharge factors with them.
bool Y_KonstruktionsEntryManager::UpdateAnbau(const Anbau& anbau, const X_Int32& preisModus, const X_Bool& texte,
                                              Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  Y_AnbauEntry& entry = *anbau.entry;
  const auto take = [&](Y_ErrorLog& eigenes) {
    return Y_LaufBericht::TakeAntwort(
        entry, &data, eigenes, [&] { return entry.UpdateKonstruktionsDaten(preisModus, texte, &data, eigenes); });
  };
  if (!TakeTeil(entry, log, take)) return false;
  if (!m_position->UpdatePosExtension(entry.GetKid(), &entry))
    return YFail(log, L"STD_ERROR", {Y_LumoHelper::GetPosTabEntryIdentification(&entry) + L" UpdateAnbau failed!"});
  // Whether the surcharges are rebuilt depends on the price mode: without new prices, an answer
  // with a list leaves them as they are.
  return UpdateAnbauZuschlaege(&data, anbau, Y_KonstruktivTeil::MitNeuenPreisen(preisModus), log);
}

// A purchase order leaves the attachments of other suppliers out, but its constructions are still built with them.
bool Y_KonstruktionsEntryManager::IsBestellbar(const Y_ExchangeItemClass& anbau) const {
  // Where the document has no single supplier, any attachment passes. With one, an attachment that
  // names no iddatengeber counts as foreign and is left out.
  const X_Id lieferant = Y_LieferantenBeleg::GetEinzigenDatengeber(m_position->GetBeleg());
  Y_ID kid;
  return lieferant.IsNull() || (YReadValue(anbau, L"iddatengeber", kid) && lieferant == X_Id(kid));
}

bool Y_KonstruktionsEntryManager::UpdateAnbauten(const X_Int32& preisModus, const X_Bool& texte, Y_ExchangeItem* data,
                                                 Y_ErrorLog& log) {
  std::optional<Elemente> elemente;
  if (!ReadListe(data, L"with_anbautenliste", L"anbauten", elemente, log)) return false;
  const Elemente neue = elemente.value_or(Elemente());
  const std::vector<Anbau*> anbauten = m_anbauten.Find(neue);
  // Must come before the first update, since UpdateAnbau removes and rebuilds the surcharges that
  // are assigned here. anbauten runs parallel to neue, with null where an attachment is new.
  m_anbauten.AssignZuschlaege(neue, anbauten);
  std::vector<Y_AtAnbauType> fehlende;  // which could not be made
  for (std::size_t i = 0; i < neue.size(); ++i) {
    Y_ID kid;
    // An element without an id ends the call before anything is removed below; elements in front
    // of it have been handled by then.
    if (!ReadMandatory(*neue[i], L"id", kid, log)) return false;
    // The result is ignored, because an attachment that fails keeps its old data and is still
    // wanted. A new one that may not be ordered is skipped and does not count as missing.
    if (anbauten[i]) UpdateAnbau(*anbauten[i], preisModus, texte, *neue[i], log);
    else if (IsBestellbar(*neue[i]) && !InsertAnbau(*neue[i], *YItemClass(data), log))
      YReadValue(*neue[i], L"anbautyp", fehlende.emplace_back());
  }
  std::vector<Anbau> entfallene;
  // What the answer no longer names goes, unless an attachment of its type has just failed to be
  // made. With two former ones of one type and one failure, the first stays, its type is struck
  // from fehlende, and the second is removed.
  for (Anbau& anbau : m_anbauten.TakeAlleAusser(anbauten)) {
    const auto nachfolger = std::ranges::find(fehlende, anbau.entry->GetAnbauTyp());
    if (nachfolger == fehlende.end()) entfallene.push_back(std::move(anbau));
    else fehlende.erase(nachfolger);  // it stays in the place of the one that was to replace it
  }
  RemoveAnbauten(entfallene);
  return true;
}

// And surcharges whose attachment went without them
void Y_KonstruktionsEntryManager::RemoveAnbauten(const std::vector<Anbau>& entfallene) {
  Y_KonstruktionsEntry& konstruktion = *GetKonstruktionsEntry();
  std::vector<X_Id> fremde;  // attachments that nobody has matched, so the module knows nothing of them
  for (const IPosExtensionEntry* extension : *m_position->GetPosExtensionListe())
    if (extension->IsImported() && extension->IsAnbauEntry()) fremde.push_back(YGetAnbauId(*extension));
  konstruktion.RemoveExtensionsIf([&](const IPosExtensionEntry& extension) {
    const Y_ZuschlagFaktorEntry* zuschlag = extension.GetZuschlagFaktorEntry();
    if (std::ranges::any_of(entfallene, [&](const Anbau& anbau) {
          return anbau.entry == extension.GetAnbauEntry() || YContains(anbau.zuschlaege, zuschlag);
        }))
      return true;
    // A surcharge whose reference is null belongs to the construction and stays. One with a
    // reference stays if a foreign or an own attachment answers to it; otherwise it would refer to
    // nothing.
    return zuschlag && !zuschlag->GetAnbauRef().IsNull() && !YContains(fremde, zuschlag->GetAnbauRef()) &&
           !YContains(konstruktion.GetAnbauten(), zuschlag->GetAnbauRef().ToKid(), &Y_AnbauEntry::GetInputsvcEntryId);
  });
}

// ---- The former position

bool Y_KonstruktionsEntryManager::TakeFormerData(const Y_ExchangeItem* item, Y_ErrorLog& log) {
  const Y_ExchangeItemClass* data = YItemClass(item);
  // Both keys must be there, even if their value is false. What the two steps below report goes to
  // the log; neither changes the result.
  if (!m_position || !m_position->GetPosTab() || !data ||
      !Y_YappfwModulHelper::CheckXKeyPresence({L"use_former_zubehoer", L"use_former_notiz"}, data, log))
    return false;
  if (bool notiz = false; YReadValue(*data, L"use_former_notiz", notiz) && notiz) TakeFormerNotiz(log);
  if (bool zubehoer = false; YReadValue(*data, L"use_former_zubehoer", zubehoer) && zubehoer) TakeFormerZubehoer(log);
  return true;
}

const IPositionEntry* Y_KonstruktionsEntryManager::FindFormerPosition(const Y_LStringW& hintKey,
                                                                      Y_ErrorLog& log) const {
  Y_PosTab& posTab = *m_position->GetPosTab();
  // Null without a message means an empty table, no latest position, or that the latest is this
  // very one. A latest position that is announced but cannot be delivered is logged, as a hint,
  // because the callers take null as success.
  if (posTab.IsEmpty() || !posTab.HasLatestPosition()) return nullptr;
  if (const IPositionEntry* former = posTab.GetLatestPosition())
    return former->GetKid() == m_position->GetKid() ? nullptr : former;
  Y_Error hint;
  hint.AddTailErrKey(hintKey);
  hint.AddTailDetailErrKey(L"ERF_ERR_FORMER_POS_NOT_FOUND_KEY");
  log.AddHint(hint);
  return nullptr;
}

bool Y_KonstruktionsEntryManager::TakeFormerNotiz(Y_ErrorLog& log) {
  if (!m_position || !m_position->GetPosTab()) return false;
  const IPositionEntry* former = FindFormerPosition(L"ERF_ERR_TAKE_FORMER_NOTIZ_NOT_POSSIBLE", log);
  if (!former) return true;
  const Y_LStringW newLine = IPosTabEntry::GetNotizNewLineText(), eigene = m_position->GetNotiz(newLine);
  // The own note stands first. With an own note A and a former B the result is A, a line break, B;
  // an empty own note adds no break in front.
  m_position->SetNotiz((eigene.IsEmpty() ? eigene : eigene + newLine) + former->GetNotiz(newLine), newLine);
  return true;
}

bool Y_KonstruktionsEntryManager::TakeFormerZubehoer(Y_ErrorLog& log) {
  if (!m_position || !m_position->GetPosTab()) return false;
  const IPositionEntry* former = FindFormerPosition(L"ERF_ERR_TAKE_FORMER_ZUBEHOER_NOT_POSSIBLE", log);
  if (!former) return true;
  // The hint is for the case that both positions count while the accessory did not: its copy,
  // which is no option, will be charged. If either position does not count, nothing is said.
  const bool wirdVerkauft = YZaehlt(*m_position) && YZaehlt(*former);
  Y_Error optionen;  // their copies are none
  for (const IZubehoerEntry* zubehoer : *former->GetZubehoerListe()) {
    const Y_LStringW name = Y_LumoHelper::GetPosTabEntryIdentification(zubehoer);
    // The former position keeps its accessory, and this one gets the copy. A copy that is refused
    // is logged and the loop goes on.
    if (!m_position->AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(m_position, zubehoer)))
      YFail(log, L"STD_ERROR", {name + L" InsertZubehör failed!"});
    else if (wirdVerkauft && !YZaehlt(*zubehoer)) optionen.AddTailErrKey(L"ERF_HINT_OPTION_WIRD_BERECHNET", {name});
  }
  if (!optionen.IsEmpty()) log.AddHint(optionen);
  return true;
}
