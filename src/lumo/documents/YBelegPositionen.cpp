// What a document tells about its positions, and how copies of others get into its table.
#include <set>
#include <unordered_map>

#include "lumo/agreements/YEntfalleneErstattung.h"
#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YPosArtTexte.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/takeover/YPartnerPreise.h"

namespace {
using enum Y_BelegEigenart;
using Manager = Y_PositionsStatusManager;
using Zaehler = Y_StatusCounts;

template <bool (*test)(const Y_PositionsStatus*)>
bool HasStuecke(const IPositionEntry& position) {
  return position.SupportsPosUebernahme() && test(position.GetPosState());
}

// 0: it belongs to no supplement that the process has.
int GetNachtragsRang(const IPositionEntry& position, const Y_NachtragsTextListe& texte) {
  return position.IsNachtrag() && position.GetPosArt()
             ? texte.GetRank(position.GetPosArt()->GetNachtragsBeschreibungKey())
             : 0;
}

using Kopien = std::unordered_map<const IPositionEntry*, IPositionEntry*>;  // by their originals; null: left out

// A copied accessory has its own price again. A copy of its sum would ask for it a second time. The user hears of what
// was summed for other positions and does not come along. A sum that has no accessories left would be a line without
// quantity and price.
bool ComesWithItsPositionen(const IPositionEntry& summe, const Kopien& kopien) {
  Y_PositionsListe bezug;
  if (!summe.IsSumZubehoerEntry() || !summe.GetPosBezugsListe(bezug)) return false;
  const auto mit =
      std::ranges::count_if(bezug, [&](const IPositionEntry* position) { return kopien.contains(position); });
  if (mit > 0 && mit < bezug.Anzahl())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ZUBEHOERSUMME_TEILWEISE",
                                        {Y_LumoHelper::GetPosTabEntryIdentification(&summe)});
  return mit > 0 || bezug.IsEmpty();
}

// What somebody has added below a sum is none of the accessories that come with their positions: an article of its own.
std::vector<std::unique_ptr<IPositionEntry>> GetEigenesZubehoer(const IPositionEntry& summe) {
  std::vector<std::unique_ptr<IPositionEntry>> eigenes;
  for (const IZubehoerEntry* const zubehoer : *summe.GetZubehoerListe()) {
    if (zubehoer->IsSumFolgeZubehoerEntry()) continue;
    auto artikel = Y_PosTabEntryFactory::CreateSumZubehoerEntry(summe.GetPosTab());
    if (!artikel->SetRefZubehoerTo(zubehoer)) continue;
    artikel->SetStueck(zubehoer->GetStueck());
    artikel->SetPosArt(zubehoer->GetPosArt()->CreateCopy());
    eigenes.push_back(std::move(artikel));
  }
  return eigenes;
}

// From another process they bring the names of their alternatives along.
void TakeAlternativenTexte(const Y_PositionsListe& positionen, Y_VkVorgang& vorgang) {
  const IBeleg* letzter = nullptr;
  for (const IPositionEntry* position : positionen) {
    const IBeleg* const beleg = position->GetBeleg();
    const Y_VkVorgang* const herkunft = beleg && beleg != letzter ? beleg->GetVorgang() : nullptr;
    letzter = beleg;
    if (herkunft && herkunft != &vorgang)
      YTakePosArtTexte(*beleg, herkunft->GetAlternativenTexte(), vorgang.GetAlternativenTexte());
  }
}

// A copy of the sealing alone would count no window, and cost nothing.
bool ComesWithoutItsPositionen(const IPositionEntry& summe, const Kopien& kopien) {
  Y_PositionsListe bezug;
  return summe.IsSumPosTabEntry() && summe.GetPosBezugsListe(bezug) && !bezug.IsEmpty() &&
         std::ranges::none_of(bezug, [&](const IPositionEntry* position) { return kopien.contains(position); });
}

// Beside its window, which is copied too, a variant would be a second one.
bool IsNebenSeinemFenster(const IPositionEntry& position, const Kopien& kopien) {
  const auto* const variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(&position);
  return variante && kopien.contains(variante->GetRefKonstruktion());
}

// The copy of a summed position counts those of its positions that were copied with it.
bool SumUpKopien(const IPositionEntry& summe, const Kopien& kopien) {
  auto* const kopie = dynamic_cast<Y_SumPosTabEntry*>(kopien.at(&summe));
  Y_Kid_Array bezug, kids;
  if (!kopie || !summe.GetPosBezugsListe(bezug)) return true;
  for (const Y_ID& kid : bezug) {
    const auto mit = kopien.find(summe.GetPosTab()->pFindPosition(kid));  // null: it is gone
    if (mit != kopien.end() && mit->second) kids.AddTail(mit->second->GetKid());
  }
  return kopie->SetPosBezugsListe(kids) && kopie->DoAfterUpdate();
}
}  // namespace

int Y_Beleg::GetCountPositionen() const { return GetPositionsDaten()->Anzahl(); }

bool Y_Beleg::ContainsPosition(const std::function<bool(const IPositionEntry& position)>& test) const {
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (test(*position)) return true;
  return false;
}

bool Y_Beleg::ContainsBedarfsPositionen() const {
  return m_art.Has(MitNachtraegen) && ContainsPosition(&IPositionEntry::IsBedarf);
}
bool Y_Beleg::ContainsNachtragsPositionen() const {
  return m_art.Has(MitNachtraegen) && ContainsPosition(&IPositionEntry::IsNachtrag);
}
bool Y_Beleg::ContainsVariantenPositionen() const {
  return m_art.Has(MitVarianten) && ContainsPosition(&IPositionEntry::IsKonstruktionsVarEntry);
}
bool Y_Beleg::ContainsAlternativPositionen() const {
  return IsAngebot() && ContainsPosition(&IPositionEntry::IsAlternativ);
}
bool Y_Beleg::ContainsUebernommenePositionen() const {
  return !m_art.Has(OhneUebernommene) && GetAusVorgaengerUebernommenePosStkZahl() > 0;
}

// ---- Sets of positions

bool Y_Beleg::SearchPositionen(int zaehler, Y_PositionsTest test, Y_PositionsListe& positionen) const {
  positionen.RemoveAll();
  if (m_zaehler[zaehler] == 0) return true;
  for (IPositionEntry* position : *GetPositionsDaten())
    if (test(*position)) positionen.AddTail(position);
  return true;
}

bool Y_Beleg::GetLieferbarePositionen(Y_PositionsListe& positionen) const {
  return SearchPositionen(Zaehler::Lieferbare, HasStuecke<Manager::IsLieferbar>, positionen);
}
bool Y_Beleg::GetAbrechenbarePositionen(Y_PositionsListe& positionen) const {
  return SearchPositionen(Zaehler::Abrechenbare, HasStuecke<Manager::IsAbrechenbar>, positionen);
}
bool Y_Beleg::GetBeschaffbarePositionen(Y_PositionsListe& positionen) const {
  return SearchPositionen(Zaehler::Beschaffbare, HasStuecke<Manager::IsBeschaffbar>, positionen);
}
bool Y_Beleg::GetGutschreibbarePositionen(Y_PositionsListe& positionen) const {
  return SearchPositionen(Zaehler::Gutschreibbare, HasStuecke<Manager::IsGutschreibbar>, positionen);
}
bool Y_Beleg::GetAnBaUebergebbarePositionen(Y_PositionsListe& positionen) const {
  return SearchPositionen(Zaehler::AnBAUebergebbare, HasStuecke<Manager::IsAnBAUebergebbar>, positionen);
}
bool Y_Beleg::GetAnVertragUebergebbarePositionen(Y_PositionsListe& positionen) const {
  return SearchPositionen(Zaehler::AnVertragUebergebbare, HasStuecke<Manager::IsAnVertragUebergebbar>, positionen);
}
bool Y_Beleg::GetUebernehmbarePositionen(Y_PositionsListe& positionen) const {
  return SearchPositionen(
      Zaehler::Uebergebbare, [](const IPositionEntry& position) { return position.IsUebergebbar(); }, positionen);
}
bool Y_Beleg::GetAusVorgBelegUebernommePositionen(Y_PositionsListe& positionen) const {
  return SearchPositionen(
      Zaehler::AusVorgaengerUebernommene,
      [](const IPositionEntry& position) { return position.IsAusVorgBelegUebernommen(); }, positionen);
}

// ---- Supplements

bool Y_Beleg::GetLatestNachtragInfos(int& rang, const Y_NachtragsText*& text) const {
  if (!m_vorgang) return false;
  const Y_NachtragsTextListe& texte = m_vorgang->GetNachtragsTexte();
  int hoechster = 0;
  for (const IPositionEntry* position : *GetPositionsDaten())
    hoechster = std::max(hoechster, GetNachtragsRang(*position, texte));
  if (hoechster == 0) return false;
  rang = hoechster;
  text = &texte[hoechster - 1];
  return true;
}

// The positions of later supplements join that one. Without one of that rank they become standard positions.
bool Y_Beleg::ResetNachtragsPositionen(int rang) {
  if (!m_vorgang) return false;
  const Y_NachtragsTextListe& texte = m_vorgang->GetNachtragsTexte();
  std::unique_ptr<Y_PosTabEntryArt> ersatz = std::make_unique<Y_PosTabEntryArtStandard>();
  if (rang > 0 && rang <= texte.Anzahl()) ersatz = std::make_unique<Y_PosTabEntryArtNachtrag>(texte[rang - 1].GetKid());
  for (IPositionEntry* position : *GetPositionsDaten())
    if (position->IsNachtrag() && GetNachtragsRang(*position, texte) >= rang) position->SetPosArt(ersatz->CreateCopy());
  return true;
}

// ---- Copies

bool Y_Beleg::KopierePositionen(const Y_PositionsListe& positionen, const Y_LumoCopySettings& settings) {
  return ExtendPositionen([&](Y_PosTab& posTab) {
    Kopien kopien;
    std::set<Y_LStringW> rabattierte;  // the documents with a customer discount in the copied prices
    Y_PartnerPreise partnerPreise;
    for (IPositionEntry* position : positionen) {
      kopien[position] = nullptr;
      if (auto* const summe = dynamic_cast<Y_SumPosTabEntry*>(position)) summe->HoleMengenNach();
    }
    if (m_vorgang && settings.KeepAlternativ() && posTab.SupportsAlternativen())
      TakeAlternativenTexte(positionen, *m_vorgang);
    bool alle = true;
    const auto add = [&](const IPositionEntry& quelle) {  // null: it was refused
      auto neue = Y_BelegManager::CreatePositionsKopie(&posTab, &quelle, settings, partnerPreise);
      IPositionEntry* const kopie = neue.get();
      const bool ok = neue && posTab.CopyTail(std::move(neue), settings);
      alle &= ok;
      return ok ? kopie : nullptr;
    };
    for (const IPositionEntry* position : positionen) {
      if (ComesWithItsPositionen(*position, kopien)) {
        for (const auto& eigenes : GetEigenesZubehoer(*position)) {
          const IPositionEntry* const kopie = add(*eigenes);
          if (kopie && YZaehlt(*position) && !YZaehlt(*eigenes) && YZaehlt(*kopie))
            Y_PosUebAuftraege::ReportVerkauft(*eigenes);
        }
        continue;
      }
      // Lines without goods may stay behind. Goods that the document does not take are an error of the copy.
      if ((YIsOhneWare(*position) && !Supports(position->ClassName())) || IsNebenSeinemFenster(*position, kopien)) {
        Y_PosUebAuftraege::ReportAusgelassen(*position);
        continue;
      }
      const auto artikel = ComesWithoutItsPositionen(*position, kopien)
                               ? Y_BelegManager::ConvertSumPosTabEntryToArtikelEntry(position->GetPosTab(), position)
                               : nullptr;
      const IPositionEntry* const kopie = kopien[position] = add(artikel ? *artikel : *position);
      if (YIsKopieDoppeltRabattiert(*position, *this)) rabattierte.insert(position->GetBeleg()->GetBelegNummer());
      // An alternative stays one if this process has its name, what is on demand never does.
      if (kopie && settings.KeepAlternativ() && posTab.SupportsAlternativen() &&
          (position->IsAlternativ() || position->IsBedarf()) && !kopie->IsAlternativ())
        Y_PosUebAuftraege::ReportVerkauft(*position);
    }
    for (const Y_LStringW& beleg : rabattierte)
      YGetActiveErrorHandler().HandleHint(L"ERF_HINT_KOPIE_MIT_KUNDENRABATT", {beleg});
    return alle && std::ranges::all_of(positionen, [&](auto* position) { return SumUpKopien(*position, kopien); });
  });
}

bool Y_Beleg::KopiereAllePositionenAusVorgBeleg(IBeleg* vorgaenger, const Y_MultiState& auswahl) {
  if (!vorgaenger || !YIsIntakt(*vorgaenger)) return false;
  Y_PositionsListe positionen;
  for (IPositionEntry* position : *vorgaenger->GetPositionsDaten()) {
    const bool nurErstattet = vorgaenger->IsGutschrift() && !Supports(position->ClassName());  // an amount on top
    if (nurErstattet) Y_PosUebAuftraege::ReportAusgelassen(*position);
    else if (Y_PosUebAuftraege::IsGewaehlt(*position, auswahl)) positionen.AddTail(position);
  }
  if (!KopierePositionen(positionen, Y_LumoCopySettings(true))) return false;
  YCheckNeuGeschriebene(*this);
  if (IsRechnung() && vorgaenger->IsGutschrift()) YCheckErstattetePreise(*vorgaenger);
  return true;
}

bool Y_Beleg::UpdatePositionen(const Y_PositionsListe& positionen) {
  auto posTab = GetPositionsDaten()->CreateCopy(this);
  for (const IPositionEntry* geaendert : positionen) {
    const Y_PosTabModeScope einmalAmEnde(*posTab, Y_PosTab::OhneBelegUpdate);
    Y_ListPos pos;
    IPositionEntry* const position = posTab->pFindKey(geaendert->GetKid(), pos);
    if (!position || !position->CopyFrom(geaendert) || !posTab->UpdateAt(pos, position)) return false;
  }
  return GetPositionsDaten()->TakeArbeitsKopie(std::move(posTab));
}
