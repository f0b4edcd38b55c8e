/*
 * Matches new data of the technique module with the attachments that a construction already has,
 * and settles which of these owns a surcharge factor. The attachments are copied into one waiting
 * list at the first question; Find gives pointers into that list, and the Take methods remove
 * entries from it, so pointers found earlier must not be used on after that. The two Assign
 * methods serve older records and work on attachments that still wait, so they belong before the
 * taking.
 */
#include "lumo/managers/YAnbauZuordnung.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YContains.h"

using Zuordnung = Y_AnbauZuordnung;

namespace {
// The article numbers of the surcharges that new data name. Nothing: an unchanged attachment keeps those that it has.
using Nummern = std::vector<Y_LStringW>;
std::optional<Nummern> GetZuschlagNummern(const Y_ExchangeItemClass& data) {
  const Y_ExchangeItemSequence* zuschlaege = data.GetItemSequence(L"zuschlaege");
  // No list in changed data means an empty result, that is, the surcharges are gone. Just the
  // unchanged element without a list gives nothing, and callers treat the two differently.
  if (!zuschlaege && !Zuordnung::IsGeaendert(data)) return {};
  Nummern nummern;
  if (zuschlaege)
    for (const auto& item : *zuschlaege)
      if (Y_LStringW nummer; YItemClass(item.get()) && YReadValue(*YItemClass(item.get()), L"zuschlag_kurzbez", nummer))
        nummern.push_back(nummer);
  return nummern;
}
}  // namespace

Y_ID Zuordnung::Anbau::GetTyp() const { return entry->GetInputsvcEntryId(); }

bool Zuordnung::IsGeaendert(const Y_ExchangeItemClass& anbau) {
  // Data without the key count as changed.
  bool geaendert = true;
  YReadValue(anbau, L"anbauchanged", geaendert);
  return geaendert;
}

auto Zuordnung::GetWartende() -> std::vector<Anbau>& {
  if (m_wartende) return *m_wartende;
  // Set before the loop, so that a missing construction gives an empty list. As the list is built
  // once, attachments that were taken do not come back.
  m_wartende.emplace();
  if (m_konstruktion)
    for (Y_AnbauEntry* anbau : m_konstruktion->GetAnbauten())
      m_wartende->push_back({anbau, m_konstruktion->GetPosExtensionListe()->GetZuschlaege(anbau)});
  return *m_wartende;
}

// ---- The attachments

// Data that name the module's record of an attachment go to that one: of two equal ones, the user may have taken off
// the first. Others go to the first of their type that is left.
auto Zuordnung::Find(const Elemente& elemente) -> std::vector<Anbau*> {
  std::vector<Anbau*> gefundene(elemente.size());
  // The elements that name a record choose first. Say two equal attachments have the records 1 and
  // 2, and of two elements the first names none and the second names record 1. The first pass
  // gives attachment 1 to the second element, and the next pass gives attachment 2 to the first.
  // In a single pass the first element would have taken attachment 1.
  for (const bool nachSatz : {true, false})
    for (std::size_t i = 0; i < elemente.size(); ++i) {
      Y_ID typ;
      Y_TechnikPosStatus satz;
      const Y_ExchangeItem* const status = elemente[i]->GetItem(L"technikposstatus");
      // An element without a type stays null and so counts as new.
      if (gefundene[i] || !YReadValue(*elemente[i], L"id", typ)) continue;
      // Skipped in the first pass only. An element whose record no attachment has also gets its
      // chance by type in the second.
      if (nachSatz && (!status || !satz.FromExchangeItem(status) || satz.IsEmptyIdentity())) continue;
      for (Anbau& anbau : GetWartende())
        if (!gefundene[i] && anbau.GetTyp() == typ && (!nachSatz || anbau.entry->GetTechnikPosStatus() == satz) &&
            !YContains(gefundene, &anbau))
          gefundene[i] = &anbau;
    }
  return gefundene;
}

auto Zuordnung::FindErsten(const Y_ID& typ) -> Anbau* {
  const auto anbau = std::ranges::find(GetWartende(), typ, &Anbau::GetTyp);
  return anbau == m_wartende->end() ? nullptr : &*anbau;
}

auto Zuordnung::Take(const Anbau* anbau) -> std::optional<Anbau> {
  if (!anbau) return {};
  // Must come before the erase, as it reaches just those that still wait.
  NameAnbauten();
  // The place follows from the address, so anbau has to point into the current list. Erasing moves
  // the later attachments down by one.
  const auto platz = m_wartende->begin() + (anbau - m_wartende->data());
  std::optional<Anbau> genommen = std::move(*platz);
  m_wartende->erase(platz);
  return genommen;
}

auto Zuordnung::TakeAlleAusser(const std::vector<Anbau*>& anbauten) -> std::vector<Anbau> {
  std::vector<Anbau> uebrige;
  for (Anbau& anbau : GetWartende())
    if (!YContains(anbauten, &anbau)) uebrige.push_back(std::move(anbau));
  // Those in anbauten are not returned, but they stop waiting too, and pointers to them end here.
  m_wartende->clear();
  return uebrige;
}

// ---- Their surcharge factors

// In an older record they name only the type, and those of an equal attachment may go.
void Zuordnung::NameAnbauten() {
  for (const Anbau& anbau : GetWartende())
    for (Y_ZuschlagFaktorEntry* zuschlag : anbau.zuschlaege) zuschlag->SetAnbau(anbau.GetTyp(), anbau.entry->GetKid());
}

void Zuordnung::Give(Y_ZuschlagFaktorEntry* zuschlag, Anbau& anbau) {
  zuschlag->SetAnbau(anbau.GetTyp(), anbau.entry->GetKid());
  // In front, because the callers hand out the factors from the last to the first; this way they
  // end up in their old order.
  anbau.zuschlaege.insert(anbau.zuschlaege.begin(), zuschlag);
}

// The new data tell whose each is, while there are as many of a number and all attachments of the type have changed.
void Zuordnung::AssignZuschlaege(const Elemente& elemente, const std::vector<Anbau*>& anbauten) {
  std::map<Y_ID, std::vector<Anbau*>> nachTyp;
  for (Anbau& anbau : GetWartende()) nachTyp[anbau.GetTyp()].push_back(&anbau);
  std::map<std::pair<Y_ID, Y_LStringW>, std::vector<Anbau*>> besitzer;  // of each surcharge of a type and number
  for (std::size_t i = 0; i < elemente.size(); ++i) {
    if (!anbauten[i]) continue;
    const Y_ID typ = anbauten[i]->GetTyp();
    // One unchanged attachment rules out its whole type, since its data need not name its
    // surcharges. Claims that earlier elements have entered in besitzer then meet an empty
    // bisherige below, and the differing counts leave the factors where they are.
    if (!IsGeaendert(*elemente[i])) nachTyp[typ].clear();
    if (nachTyp[typ].empty()) continue;
    for (const Y_LStringW& nummer : GetZuschlagNummern(*elemente[i]).value_or(Nummern()))
      besitzer[{typ, nummer}].push_back(anbauten[i]);
  }
  for (const auto& [key, neue] : besitzer) {
    Zuschlaege bisherige;
    for (const Anbau* anbau : nachTyp[key.first])
      std::ranges::copy_if(anbau->zuschlaege, std::back_inserter(bisherige),
                           [&](const auto* zuschlag) { return zuschlag->GetArtikelNr() == key.second; });
    const bool benannt =
        std::ranges::any_of(bisherige, [](auto* zuschlag) { return !zuschlag->GetAnbauKid().IsNull(); });
    // Two factors of a number and two claims: the first factor goes to the first claimant, the
    // second to the second. With three factors, or with one that already names its attachment,
    // nothing is moved.
    if (benannt || bisherige.size() != neue.size()) continue;
    // They are removed from their old owners before the new ones get them, else a factor could
    // stand in two lists.
    for (Anbau* anbau : nachTyp[key.first])
      std::erase_if(anbau->zuschlaege, [&](auto* zuschlag) { return YContains(bisherige, zuschlag); });
    for (std::size_t i = 0; i < neue.size(); ++i) neue[i]->zuschlaege.push_back(bisherige[i]);
  }
  NameAnbauten();
}

void Zuordnung::AssignUnbekannte(const Y_ExchangeItemClass* konstruktion, const Elemente& elemente, Y_ErrorLog& log) {
  Zuschlaege unbekannte = m_konstruktion->GetPosExtensionListe()->GetZuschlaege(nullptr);
  std::erase_if(unbekannte, [](const auto* zuschlag) { return !zuschlag->IsAnbauUnbekannt(); });
  if (unbekannte.empty()) return;
  // Takes the first factor of the number out of those still open, so none is given away twice.
  const auto take = [&](const Y_LStringW& nummer) -> Y_ZuschlagFaktorEntry* {
    const auto zuschlag = std::ranges::find(unbekannte, nummer, &Y_ZuschlagFaktorEntry::GetArtikelNr);
    if (zuschlag == unbekannte.end()) return nullptr;
    Y_ZuschlagFaktorEntry* const gefundener = *zuschlag;
    unbekannte.erase(zuschlag);
    return gefundener;
  };
  Nummern eigene;
  if (konstruktion) eigene = GetZuschlagNummern(*konstruktion).value_or(Nummern());
  else
    for (const Y_ZuschlagFaktorEntry* const zuschlag : unbekannte)
      if (!YContains(eigene, zuschlag->GetArtikelNr())) eigene.push_back(zuschlag->GetArtikelNr());
  // The first of each number listed is set aside for the construction. It is marked as its own
  // only if there are new data of the construction; otherwise it stays unknown.
  for (const Y_LStringW& nummer : eigene)
    if (Y_ZuschlagFaktorEntry* const eigener = take(nummer); eigener && konstruktion) eigener->SetAnbau({}, {});

  // Factors and elements are both walked from the end. If the construction names a number once and
  // two changed attachments do so too, the first of three such factors is its own, the third goes
  // to the last attachment and the second to the first.
  std::ranges::reverse(unbekannte);
  const std::vector<Anbau*> anbauten = Find(elemente);
  std::vector<Anbau*> unveraenderte;
  for (std::size_t i = elemente.size(); i-- > 0;) {
    if (!anbauten[i]) continue;
    const std::optional<Nummern> nummern = GetZuschlagNummern(*elemente[i]);
    if (!nummern) unveraenderte.push_back(anbauten[i]);
    for (const Y_LStringW& nummer : nummern.value_or(Nummern()))
      if (Y_ZuschlagFaktorEntry* const zuschlag = take(nummer)) Give(zuschlag, *anbauten[i]);
  }
  if (konstruktion && !unveraenderte.empty()) GiveUebrige(unbekannte, eigene, unveraenderte, log);
}

// Those that no new data name, the last first: unchanged attachments keep theirs. Where the construction has lost its
// own, that was the first if there are more than such attachments; else nobody can tell.
void Zuordnung::GiveUebrige(const Zuschlaege& uebrige, const Nummern& eigene, const std::vector<Anbau*>& unveraenderte,
                            Y_ErrorLog& log) {
  // The callers collected these from the end, so the back is the first unchanged attachment in the
  // order of the data. It gets the factors given out below.
  Anbau& anbau = *unveraenderte.back();
  for (auto zuschlag = uebrige.begin(); zuschlag != uebrige.end(); ++zuschlag) {
    const Y_LStringW nummer = (*zuschlag)->GetArtikelNr();
    const auto zaehle = [&](auto bis) {
      return std::size_t(std::count_if(uebrige.begin(), bis, [&](auto* z) { return z->GetArtikelNr() == nummer; }));
    };
    const bool benannt = YContains(eigene, nummer);
    // Counts the factors of this number that came before in the reversed list. With two unchanged
    // attachments and three factors that the construction does not name, the last two are given
    // and the first is left out. With just two factors both are given, and each brings the hint,
    // as one might have been the construction's.
    if (!benannt && zaehle(zuschlag) >= unveraenderte.size()) continue;
    Give(*zuschlag, anbau);
    if (benannt || zaehle(uebrige.end()) > unveraenderte.size()) continue;
    Y_Error hinweis;
    hinweis.AddTailErrKey(L"ERF_HINT_ZUSCHLAG_BLEIBT_AM_ANBAU",
                          {Y_LumoHelper::GetPosTabEntryIdentification(*zuschlag),
                           Y_LumoHelper::GetPosTabEntryIdentification(anbau.entry)});
    log.AddHint(hinweis);
  }
}
