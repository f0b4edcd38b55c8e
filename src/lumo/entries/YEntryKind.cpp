/*
 * Carries out what the entries of all four levels share: exchange items, copies, the grid row in
 * both directions, the long text and changes of the price basis. The public methods run fixed
 * sequences and ask the concrete kind for its part through hooks such as GetModes, CreateOfKind,
 * CopyKindFrom, ItemFields and CreateTextManager. The long text is made by the text manager from
 * m_textDaten, which also holds the list of the languages typed by hand, so that both have to be
 * stored and copied together. Calls that a kind does not override end in a refusal.
 */
#include "lumo/entries/YEntryKind.h"

#include "lumo/entries/YEntryRow.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/import/YImportedEntry.h"
#include "lumo/managers/YPosTabEntryTextManager.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/prices/YBetrag.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/settlement/YPosTabEntryPreisManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsInfoManager.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YStepLog.h"

namespace {
template <class Base>
constexpr bool s_isPosition = std::same_as<Base, Y_PositionEntry>;

// Several keys may share one flag. ModeMasseMitAnzahl (0x400) lies outside ModeAlle (0x3FF), so a
// kind that answers ModeAlle alone still refuses the four ARTMASSE keys and has to add that flag
// itself.
constexpr std::pair<Y_LStringW, Y_EntryMode> s_modes[] = {
    {L"PREISBASIS_EKPREIS", ModeEkPreis},          {L"PREISBASIS_VKPREIS", ModeVkPreis},
    {L"PREISBASIS_VKPREISTEILKALK", ModeTeilKalk}, {L"PREISBASIS_KALKULATION", ModeKalkulation},
    {L"PREISBASIS_HANDEINGABE", ModeHandPreis},    {L"TEXTBASIS_FORMULAR", ModeFormular},
    {L"TEXTBASIS_HANDEINGABE", ModeHandText},      {L"MENGENBASIS_FORMEL", ModeMengenFormel},
    {L"MENGENBASIS_TEILMENGEN", ModeTeilMengen},   {L"MENGENBASIS_HANDEINGABE", ModeHandMenge},
    {L"ARTMASSE_ANZAHL", ModeMasseMitAnzahl},      {L"ARTMASSE_ANZ+BRE", ModeMasseMitAnzahl},
    {L"ARTMASSE_ANZ+BRE+HOE", ModeMasseMitAnzahl}, {L"ARTMASSE_ANZ+BRE+HOE+TIE", ModeMasseMitAnzahl},
};

constexpr Y_LStringW s_getippteSprachen = L"getipptesprachen";  // stored with the texts of the master data

// The destructor sets the flag to false, not back to its former value. Two of these on the same
// flag must therefore not be nested; RenewLangText returns before it would create a second one.
class Waehrend {  // the flag is set while this lives
 public:
  explicit Waehrend(bool& flag) : m_flag(flag) { m_flag = true; }
  Waehrend(const Waehrend&) = delete;
  ~Waehrend() { m_flag = false; }

 private:
  bool& m_flag;
};

// ---- What the levels put into their rows

void FillLevelCells(Y_EntryRow& row, const Y_PositionEntry& position, Y_LumoAnsicht ansicht) {
  const Y_PositionsStatus* status = position.GetPosState();
  row.PosNbr = {row.Normal, position.GetPosNbr().ToString()};
  row.PosNbrArchitekt = {row.Normal, position.GetPosNbrArchitekt().ToString()};
  // The count keeps its own draw mode; the bit for taking back is only added when there is a
  // status and it allows that. A position without a status shows the plain count.
  row.Stueck.Mode = row.Stueckzahl | (status && status->IsReUebergebbar() ? row.Ruecknehmbar : 0);
  row.Picture = &position.GetPicture();
  const Y_PosTab* posTab = position.GetPosTab();
  if (!posTab || !posTab->IsModeSet(Y_PosTab::ShowNurPositionen) || position.IsImported()) return;

  // The entries below have no rows then, so the position shows the price of all of them. An imported one calculates no
  // prices before it has become an article.
  const auto preis =
      const_cast<Y_PositionEntry&>(position).CreatePreisBearbeiter(ansicht, Y_PosTabEntryPreis::Default());
  // A sum over several entries has no single article price, so that cell is emptied, and the unit
  // price gets the sum symbol. These lines overwrite what FillRow has put there before.
  row.ArtikelPreisSymbol.Value = Y_AtLumoSymbol::NoSymbol().Get();
  row.ArtikelPreis.value = Y_Currency();
  row.ArtikelPreis.drawMode = row.Leer;
  row.EinzelPreisSymbol.Value = Y_AtLumoSymbol::Sum().Get();
  row.EinzelPreis.value = Y_Currency(preis->GetEinzelPreis());
  row.GesamtPreis.value = Y_Currency(preis->GetGesamtPreis());
}

template <class Face, class Owner>
void FillLevelCells(Y_EntryRow& row, const Y_UnterEntryBasis<Face, Owner>& entry, Y_LumoAnsicht) {
  // The suffix is appended, so the class name must already be in the row; ToViewContainer sets it
  // before it calls FillRow. Most of the other lines change only the draw mode and leave the value
  // from FillRow in place.
  if (entry.IsSummiertesZubehoer()) row.ClassName += L"|summiert";
  row.PosNbr.Mode = row.PosNbrArchitekt.Mode = row.PosNbrOnline.Mode = entry.GetDrawModePosNbr();
  row.Stueck.Mode = entry.GetDrawModeStueck();
  row.Bezeichnung.Mode = entry.GetDrawModeKurzBez();
  row.LangTextArt.Mode = entry.GetDrawModeLangBez();
  row.MengenSymbol = {row.Normal, entry.GetMengenSymbol()};
  row.Menge.drawMode = entry.GetDrawModeMenge();
  row.ArtikelPreis.drawMode = entry.GetDrawModeArtikelPreis();
  row.EinzelPreis.drawMode = entry.GetDrawModeEinzelPreis();
  row.GesamtPreis.drawMode = entry.GetDrawModeGesamtPreis();
  if (entry.IsPosExtension()) return;  // whose symbols look the same when it is internal
  row.LangTextSymbol.Mode = entry.GetDrawModeLangTextSymbol();
  row.ArtikelPreisSymbol.Mode = entry.GetDrawModeArtikelPreisSymbol();
  row.EinzelPreisSymbol.Mode = entry.GetDrawModeEinzelPreisSymbol();
}
}  // namespace

template <class Base>
bool Y_EntryKind<Base>::Supports(const Y_LStringW& mode) const {
  // A key counts only if its flag is among the modes of the kind; case does not matter and an
  // unknown key gives false. With ModeHandPreis | ModeHandText (0x50), "preisbasis_handeingabe" is
  // supported, since 0x50 & 0x10 is not zero, while PREISBASIS_EKPREIS fails on 0x50 & 0x1.
  return std::ranges::any_of(s_modes, [&, modes = GetModes()](const auto& row) {
    return (modes & row.second) && row.first.CompareNoCase(mode) == 0;
  });
}

template <class Base>
bool Y_EntryKind<Base>::FillBerModus(Y_BerModus& modus) const {
  return this->m_artikelMenge.FillBerModus(modus, this->UseExactBModi());
}

template <class Base>
bool Y_EntryKind<Base>::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  // The base data are written exactly once, either here or in the last line, depending on the
  // kind. Swapping the two would change the order of the values in the item.
  if (!YItemClass(item) || (WritesBaseDataFirst() && !Base::ToExchangeItem(item, info))) return false;
  Y_Fields f = Y_Fields::ToItem(item, info);
  // ItemFields serves loading and saving alike and is therefore not const. Here f writes to the
  // item, so an override must only pass its fields to f and not change them by itself.
  const_cast<Y_EntryKind*>(this)->ItemFields(f);
  return !f.HasFailed() && (WritesBaseDataFirst() || Base::ToExchangeItem(item, info));
}

template <class Base>
bool Y_EntryKind<Base>::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YItemClass(item) && YReadItem(item, [&] {
           // The kind's own fields are read even when the base has failed, but the result is true
           // only if both succeeded.
           const bool ok = Base::FromExchangeItem(item, info);
           Y_Fields f = Y_Fields::FromItem(item, info);
           ItemFields(f);
           return ok && !f.HasFailed();
         });
}

// ---- Copies

template <class Base>
auto Y_EntryKind<Base>::GetOwnOwner() const -> Owner* {
  if constexpr (s_isPosition<Base>) return this->m_posTab;
  else return this->m_owner;
}

template <class Base>
std::unique_ptr<IPosTabEntry> Y_EntryKind<Base>::Clone() const {
  // Only the kind and the owner are taken over, under a new id; no data are copied. Copy is the
  // one that brings the contents along.
  const Y_ID kid = Y_KidFactory::GetNewKid();
  return CreateOfKind(&kid, GetOwnOwner());
}

template <class Base>
auto Y_EntryKind<Base>::Copy(Owner* owner, bool withSubPositions) const -> std::unique_ptr<Face> {
  std::unique_ptr<Face> copy = CreateOfKind(nullptr, owner ? owner : GetOwnOwner());
  // The cast holds because CreateOfKind makes an object of this very kind. The kind's data follow
  // the base data, as in Assign.
  auto& kind = static_cast<Y_EntryKind&>(*copy);
  this->CopyBaseDataTo(&kind, withSubPositions);
  kind.CopyKindFrom(*this);
  return copy;
}

template <class Base>
bool Y_EntryKind<Base>::Assign(const IPosTabEntry* other, bool withSubPositions) {
  // This check is what permits the static casts here and in CopyKindFrom, so it has to stay in
  // front of them.
  if (!IsOfKind(other)) return false;
  // A copy may have left or joined a sum, or be older than that. The sum hears of it when an entry of the table
  // follows.
  const bool summiert = other->IsSummiertesZubehoer();
  // The two states must be compared before the base data are copied, as the entry then takes over
  // those of the other one. Outside a table there is no sum to inform.
  const bool wechselt = this->IsSummiertesZubehoer() != summiert && Y_EntrySteps::IsInTabelle(*this);
  // An entry that leaves a sum signs off while it still has its old data. One that joins is
  // entered further below, when it has its new data.
  if (wechselt && !summiert) this->DoAfterDelete();
  if (!this->CopyBaseDataFrom(static_cast<const Y_EntryKind*>(other), withSubPositions)) return false;
  CopyKindFrom(*other);
  if (wechselt && summiert) {
    Y_SumZubehoerManager summen(this->GetPosTab());
    summen.RestoreSumZubehoerReferenzen();
    summen.KeepSummenPreise(*this);
  }
  return true;
}

template <class Base>
void Y_EntryKind<Base>::CopyKindFrom(const IPosTabEntry& other) {
  m_textDaten = static_cast<const Y_EntryKind&>(other).m_textDaten;
}

template <class Base>
const Y_ExchangeItemClass* Y_EntryKind<Base>::CopyImportedBaseData(const IPosTabEntry* other,
                                                                   const Y_String_Array& keys) {
  const auto* imported = dynamic_cast<const Y_ImportedEntry<Base>*>(other);
  // Copying the base data also brings the setting of the imported entry along, so the own one is
  // kept here and put back afterwards.
  const bool mitRuestZeiten = this->m_artikelZeit.UsesRuestZeiten();  // as its kind is made
  if (!imported || !this->CopyBaseDataFrom(imported, false)) return nullptr;
  this->m_artikelZeit.SetUseRuestZeiten(mitRuestZeiten);
  return GetImportData(other, keys);
}

template <class Base>
const Y_ExchangeItemClass* Y_EntryKind<Base>::GetImportData(const IPosTabEntry* other, const Y_String_Array& keys) {
  // Null can mean two things: the entry is not an imported one of this level, which stays silent,
  // or its data lack one of the keys, which is reported.
  const auto* imported = dynamic_cast<const Y_ImportedEntry<Base>*>(other);
  if (!imported) return nullptr;
  Y_Error error;
  if (Y_YappfwModulHelper::CheckXKeyPresence(keys, imported->GetImportDataClass(), error))
    return imported->GetImportDataClass();
  YReportError(error);
  return nullptr;
}

// ---- The grid

template <class Base>
bool Y_EntryKind<Base>::IsShownInGrid() const {
  // The tests run from the general to the special, and the first that fails hides the row. An
  // internal, summed accessory, for instance, needs ShowInterne, ShowSummiertesZubehoer and
  // ShowZubehoer all at once, and ShowNurPositionen must be off.
  if (s_isPosition<Base>) return true;
  const Y_PosTab* posTab = this->GetPosTab();
  if (!posTab || posTab->IsModeSet(Y_PosTab::ShowNurPositionen)) return false;
  if (this->m_intern && !posTab->IsModeSet(Y_PosTab::ShowInterne)) return false;
  if (this->IsSummiertesZubehoer() && !posTab->IsModeSet(Y_PosTab::ShowSummiertesZubehoer)) return false;
  if (!this->IsPosExtension()) return posTab->IsModeSet(Y_PosTab::ShowZubehoer);
  // An imported surcharge factor counts as an ordinary extension here, so it follows ShowAnbauten
  // and not ShowZuschlagFaktoren.
  const bool istZuschlag = this->IsZuschlagFaktorEntry() && !this->IsImported();
  return posTab->IsModeSet(istZuschlag ? Y_PosTab::ShowZuschlagFaktoren : Y_PosTab::ShowAnbauten);
}

template <class Base>
void Y_EntryKind<Base>::FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const {
  constexpr int normal = Y_EntryRow::Normal;
  row.ArtKey = this->m_posArt->GetPosArtBeschreibungKey();
  row.ErrorLevel = this->GetCauseInValid().GetErrorLevel();
  row.Stueck.Value = this->GetStueck();

  const Y_LStringW info =
      Y_PositionsInfoManager::CreatePosTabEntryInfoCell(this, row.ErrorLevel, false, this->m_notiz.IsEmpty());
  row.Info = {info.IsEmpty() ? Y_EntryRow::Leer : normal, info};
  row.Bezeichnung = {normal, this->GetArtikelNr()};
  row.LangTextSymbol = {normal, this->GetLangTextSymbolIntern()};
  row.Menge = {this->m_artikelMenge.GetGesamtMenge(Y_ArtikelMenge::AnzeigeEinheit).GetValue(), normal,
               this->GetMengenValidatorIntern()};
  row.ArtikelPreisSymbol = {normal, this->GetArtikelPreisSymbolIntern()};
  row.ArtikelPreis = {this->m_artikelPreis.GetArtikelPreis(ansicht).GetValue(), normal,
                      this->GetArtikelPreisValidatorIntern(ansicht)};
  row.EinzelPreisSymbol = {normal, this->GetEinzelPreisSymbolIntern()};
  row.EinzelPreis = {this->GetAuszuweisendenEinzelPreis(ansicht), normal, this->GetEinzelPreisValidatorIntern(ansicht)};
  row.GesamtPreis = {this->GetAuszuweisendenGesamtPreis(ansicht), normal, this->GetGesamtPreisValidatorIntern(ansicht)};
  // The overload is chosen by the level of the entry. It has to come last, because it replaces
  // values and draw modes that were set above.
  FillLevelCells(row, *this, ansicht);
}

template <class Base>
bool Y_EntryKind<Base>::ToViewContainer(Y_ViewContainerSequenz& rows) const {
  Y_EntryRow row;
  row.Visible = IsShownInGrid();
  // A hidden entry also leaves out the rows of the entries below it, and it keeps its dirty mark,
  // so the row is still reported as changed when it is shown later.
  if (!row.Visible && !this->IsImported()) return true;  // what could not be imported is at least there to be found
  const Y_LumoAnsicht ansicht(rows.GetDataKind() == VcDataMandant);
  row.Changed = this->IsDirty(IPosTabEntry::DirtyZeile);
  row.Kid = this->GetKid();
  row.ClassName = this->ClassName();
  if (!this->GetLangText(row.LangText, ansicht)) return false;
  FillRow(row, ansicht);
  row.AppendTo(rows);
  // The mark is cleared only after the row has been appended. If the long text could not be read,
  // the function has already returned and the change is not lost.
  this->m_dirty.ResetState(IPosTabEntry::DirtyZeile);

  if constexpr (s_isPosition<Base>) {
    // The accessories are written even if an extension has failed; the failure only shows in the
    // result. Putting ok first in the next line would skip them.
    const bool ok = this->m_extensions.ToViewContainer(rows);
    return this->m_zubehoere.ToViewContainer(rows) && ok;
  } else if constexpr (std::same_as<Base, Y_SubPositionEntry>) {
    return this->m_folgeZubehoere.ToViewContainer(rows);
  } else {
    return true;
  }
}

// The edited row has 23 cells: for each column that can be edited, whether it was, and then its value. What no kind
// takes back is skipped.
template <class Base>
bool Y_EntryKind<Base>::FromViewContainer(Y_ViewContainer& row) {
  const Y_PosTabEntryAccess aenderung(this);
  const Y_LumoAnsicht ansicht(row.GetDataKind() == VcDataMandant);
  // Reads one flag and, unless the caller is to take the value, skips that value too, so each
  // editable column uses up exactly two cells. Below the positions the architect's number is
  // masked out: EditAlle 0x3F becomes 0x3D.
  const auto edited = [&, cells = GetEditCells() & (s_isPosition<Base> ? ~0u : ~EditPosNbrArchitekt)](Y_EditCell cell) {
    bool flag = false;
    row.Get(flag);
    if (!flag || !(cells & cell)) row.Skip();
    return flag && (cells & cell);
  };
  // The skips and pairs must add up to the 23 cells: 3, two pairs, 2, one pair, 2, three pairs and
  // 4 make 11 skipped cells and 12 in pairs. A new column has to be added at the same place on
  // both sides.
  row.Skip(3);
  if (edited(EditPosNbr)) this->SetPosNbr(row.GetString());
  if (edited(EditPosNbrArchitekt))
    if constexpr (s_isPosition<Base>) this->SetPosNbrArchitekt(row.GetString());
  row.Skip(2);
  // The value is read only when edited has answered true, as otherwise it has already been
  // skipped. Reading it in any other case would shift all the cells that follow.
  if (int stueck = 0; edited(EditStueck) && row.Get(stueck)) this->SetStueck(stueck);
  row.Skip(2);
  if (edited(EditLangText)) this->SetLangText(row.GetBlob(), ansicht);
  if (double menge = 0; edited(EditMenge) && row.Get(menge)) SetMengeIntern(menge);
  if (edited(EditPreis))
    if (const Y_Currency preis = row.GetCurrency(); preis != this->m_artikelPreis.GetArtikelPreis(ansicht).GetValue())
      SetPreisIntern(ansicht, preis);  // else it is as it was shown, rounded
  row.Skip(4);
  return true;
}

template <class Base>
void Y_EntryKind<Base>::SetMengeIntern(double menge) {
  Y_ArtikelMenge& artikelMenge = this->m_artikelMenge;
  // The comparison uses the display unit, in which the quantity was typed. The tolerance grows
  // with the value: at 1000 it is about 1e-10, and at 0 the added 1 still leaves 1e-13.
  const double bisher = artikelMenge.GetGesamtMenge(Y_ArtikelMenge::AnzeigeEinheit).GetValue();
  // As it was shown, but for the rounding of a double.
  if (std::abs(bisher - menge) <= (std::abs(bisher) + 1) * 1e-13) return;
  if (!YIsBetrag(menge) || !artikelMenge.CanUpdateMenge())
    return this->SetDirty(IPosTabEntry::CauseBaseData);  // the row shows the old one
  // Only levels that have this method take part, which is decided at compile time. It runs before
  // the new quantity is set, so it still finds the old one.
  if constexpr (requires { this->HandleMengenChangeEffectOnSubPositions(); })
    this->HandleMengenChangeEffectOnSubPositions();
  artikelMenge.SetHandeingabeMenge(menge);
  // A typed quantity also ends a formula or partial quantities as the basis.
  artikelMenge.SetMengenBasis(Y_AtMengenBasis::Handeingabe());
  this->SetDirty(IPosTabEntry::CauseMenge);
}

template <class Base>
void Y_EntryKind<Base>::SetPreisIntern(Y_LumoAnsicht ansicht, const Y_Currency& preis) {
  if constexpr (Y_OneOf<Base, Y_PositionEntry, Y_SubPositionEntry>) this->SetArtikelPreisIntern(ansicht, preis);
  else this->SetArtikelPreis(ansicht, preis);
}

// ---- The long text

template <class Base>
std::unique_ptr<Y_PosTabEntryTextManager> Y_EntryKind<Base>::CreateTextManager() const {
  return nullptr;
}

// A form that cannot be read for the moment is filled in when somebody next looks at the text. Without a module that
// fills in its marks, which a host may do without, the text is that of the master data.
template <class Base>
bool Y_EntryKind<Base>::InitLangText(Y_ErrorLog& log) {
  const Y_AnswerScope antworten(Y_AnswerScope::Step);
  // Without a manager the basis stays equal to the member, so the test further below never touches
  // a null pointer.
  const auto manager = CreateTextManager();
  // The manager works on a copy of the basis. The member changes only when the result is accepted.
  Y_AtTextBasis basis = this->m_textBasis;
  if (manager && !manager->InitLangText(this->m_langText, basis, m_textDaten.Get()))
    return YFail(log, manager->GetError());
  // When the basis has changed but answers are still missing, the function leaves without taking
  // over the new basis or clearing the dirty mark of the text. That mark is what makes a later
  // look at the text try again.
  if (basis != this->m_textBasis && !manager->IsOhneModul() && !antworten.AreComplete()) return true;
  this->m_textBasis = basis;
  SetLangTextAktuell();
  return true;
}

// Where the form says the same as what came with a file, the text is the form's, and names the size that the line gets
// later.
static bool IsVomFormular(const Y_MultiLanguageRTFText& gesendeter, const Y_MultiLanguageRTFText& neuer) {
  // Only the languages that came along are compared. One that is missing from the new text counts
  // as a difference, and an empty list counts as equal.
  return std::ranges::all_of(gesendeter.GetTexts(), [&](const Y_SingleLanguageRTFText& text) {
    Y_LStringW bisher, jetzt;
    return text.GetText(bisher, NoError()) && neuer.GetText(text.GetLanguage(), jetzt, NoError()) && bisher == jetzt;
  });
}

template <class Base>
bool Y_EntryKind<Base>::RenewLangText(const Y_AtTextBasis* basis, Y_Error& error) {
  // Filling in the form can ask this entry for its text again. Without this return the calls would
  // go round in circles.
  if (m_textEntsteht) return true;  // a mark of the form reads the entry
  // Typed languages matter only when the text is by hand and no new basis was asked for. In all
  // other cases the list stays empty here, and so no typed text is kept.
  const bool vonHand = !basis && this->m_textBasis.IstHandeingabe();
  Y_LStringW getippte = vonHand ? GetGetippteSprachen().GetValue() : Y_LStringW();
  const bool ausDatei = Names(getippte, Y_EntrySteps::AusDatei);
  const auto isGetippt = [&](Y_LumoAnsicht ansicht) { return Names(getippte, this->GetIsoSprachCode(ansicht)); };
  const bool alleGetippt = std::ranges::all_of(y_beideAnsichten, isGetippt);
  // A text by hand is renewed only if it is waiting for its first comparison after a file, or if
  // just some languages were typed. With views in de and en, "de;" renews the English text and
  // keeps the German one, while "de;en;" or an empty list leaves both alone.
  const bool fromForm = !vonHand || ausDatei || (!getippte.IsEmpty() && !alleGetippt);
  if (const auto manager = fromForm ? CreateTextManager() : nullptr) {
    const Waehrend entsteht(m_textEntsteht);
    // The typed texts are set aside first, because the manager writes into m_langText.
    Y_MultiLanguageRTFText getippter;
    for (const Y_SingleLanguageRTFText& text : this->m_langText.GetTexts())
      if (Names(getippte, text.GetLanguage())) getippter.AddText(text);
    // The basis by hand would produce no text from the form, so the languages that still follow it
    // are made as for a form.
    const Y_AtTextBasis art = vonHand ? Y_AtTextBasis::Formular() : this->m_textBasis;
    const bool ok = basis ? manager->ChangeTextBasis(this->m_langText, *basis, m_textDaten.Get())
                          : manager->CreateLangText(this->m_langText, art, m_textDaten.Get());
    // A failure is accepted when a file brought the texts for both views, since nothing from the
    // form is needed then.
    if (!ok && !(ausDatei && alleGetippt)) return YFail(error, manager->GetError());
    // If the form yields the same texts, the entry is treated as if a switch to the form had been
    // asked for: the branch below sets that basis and empties the list. Otherwise the typed texts
    // are laid over the new ones.
    if (ok && ausDatei && IsVomFormular(getippter, this->m_langText)) basis = &art;
    else
      for (const Y_SingleLanguageRTFText& text : getippter.GetTexts()) this->m_langText.AddText(text);
    if (basis) {
      this->m_textBasis = *basis;
      SetGetippteSprachen({});
    } else if (ausDatei) {  // it is asked once, also where no module answers
      getippte.Replace(Y_EntrySteps::AusDatei + L";", L"");
      SetGetippteSprachen(getippte);
    }
  }
  SetLangTextAktuell();
  return true;
}

template <class Base>
bool Y_EntryKind<Base>::Names(const Y_LStringW& sprachen, const Y_LStringW& sprache) {
  // Both strings are put between semicolons, so only whole codes match. "de;en;" becomes
  // ";de;en;", where ";en;" is found at index 3, but ";e;" is not found at all.
  return std::wstring_view(L";" + sprachen).find(std::wstring_view(L";" + sprache + L";")) != std::wstring_view::npos;
}

template <class Base>
X_String Y_EntryKind<Base>::GetGetippteSprachen() const {
  // Null and empty differ: null means that no list is stored, so later typing is not noted, while
  // an empty list means that nothing has been typed yet.
  const Y_ExchangeItemClass* const daten = YItemClass(m_textDaten.Get());
  Y_LStringW sprachen;
  return daten && YReadValue(*daten, s_getippteSprachen, sprachen) ? X_String(sprachen) : X_String();
}

template <class Base>
void Y_EntryKind<Base>::SetGetippteSprachen(const Y_LStringW& sprachen) {
  Y_ExchangeItemClass* const daten = YItemClass(m_textDaten.Get());
  if (!daten) return;
  daten->SetItem(s_getippteSprachen, sprachen);
  // The list lives inside the archived texts, so the changed item has to be stored or the change
  // would not reach the archive.
  m_textDaten.Store();
}

template <class Base>
bool Y_EntryKind<Base>::NoteGetippteSprache(bool gesetzt, Y_LumoAnsicht ansicht) {
  // Nothing is noted if the text was refused or no list exists. Typing English after "de;" gives
  // "de;en;", and typing it again adds nothing.
  const X_String bisherige = gesetzt ? GetGetippteSprachen() : X_String();
  const Y_LStringW sprache = this->GetIsoSprachCode(ansicht);
  if (!bisherige.IsNull() && !Names(bisherige.GetValue(), sprache))
    SetGetippteSprachen(bisherige.GetValue() + sprache + L";");
  return gesetzt;
}

template <class Base>
bool Y_EntryKind<Base>::SetLangText(const Y_ArchiveRef& text, Y_LumoAnsicht ansicht) {
  // The argument is evaluated first, so the base has already accepted or refused the text when the
  // language is noted.
  return NoteGetippteSprache(Base::SetLangText(text, ansicht), ansicht);
}
template <class Base>
bool Y_EntryKind<Base>::SetLangText(const IRTFStream& text, Y_LumoAnsicht ansicht) {
  return NoteGetippteSprache(Base::SetLangText(text, ansicht), ansicht);
}

template <class Base>
bool Y_EntryKind<Base>::RenewLangText(const Y_StammdatenLeser& leser, const X_Bool& neu, Y_Error& error) {
  if (neu.IsNull()) return true;
  Y_AtTextBasis basis = neu.GetValue() ? this->m_textBasis : Y_AtTextBasis::Handeingabe();
  if (neu.GetValue()) leser.Read(L"textbasis", basis);
  // A pointer is passed only for a real change of basis, which discards the list of typed
  // languages. If the basis is the same, null renews the text by its own basis and keeps what was
  // typed.
  return RenewLangText(basis != this->m_textBasis ? &basis : nullptr, error);
}

template <class Base>
bool Y_EntryKind<Base>::AktualisiereLangText() {
  Y_Error error;
  const bool ok = RenewLangText(nullptr, error);
  YReportError(error);
  return ok;
}

template <class Base>
bool Y_EntryKind<Base>::SetTextBasis(const Y_LStringW& key) {
  // An unchanged key, or a kind whose text is only typed, counts as success and does not mark the
  // entry as dirty.
  if (key == this->m_textBasis.Get() || !CreateTextManager()) return true;
  this->GetMultiLanguageLangText();  // what is due is written now: a text by hand is never renewed
  const Y_AtTextBasis basis(key);
  Y_Error error;
  const bool ok = RenewLangText(&basis, error);
  YReportError(error);
  this->SetDirty(IPosTabEntry::CauseBaseData);
  return ok;
}

template <class Base>
template <class Text>
bool Y_EntryKind<Base>::FormatLangText(Text& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                                       Y_Error& error) const {
  const auto manager = CreateTextManager();
  if (!manager) return Base::GetFormattedLangText(text, ansicht, schema, error);
  if (manager->GetFormattedLangText(text, ansicht, schema, m_textDaten.Get())) return true;
  return YFail(error, manager->GetError());
}

template <class Base>
bool Y_EntryKind<Base>::GetFormattedLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                                             Y_Error& error) const {
  return FormatLangText(text, ansicht, schema, error);
}

template <class Base>
bool Y_EntryKind<Base>::GetFormattedLangText(IRTFStream& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                                             Y_Error& error) const {
  return FormatLangText(text, ansicht, schema, error);
}

// While an entry is being filled it has no stored texts yet; those that it then gets are up to date.
template <class Base>
bool Y_EntryKind<Base>::ApplyAuswerteBasisAenderung() {
  // Only entries that depend on measurements and already have stored texts need this; for the
  // others it is a success without work.
  const auto manager = this->DependsOnVermassung() && m_textDaten.Get() ? CreateTextManager() : nullptr;
  if (!manager) return true;
  if (!manager->UpdatePreisTabellenLangText(this->m_artikelPreis.GetAuswerteBasis(), m_textDaten.Get()))
    return YReportError(manager->GetError());
  // The order matters: AktualisiereLangText builds the text from m_textDaten, so the new price
  // table has to be in there before.
  m_textDaten.Store();
  return AktualisiereLangText();
}

// ---- The price

template <class Base>
void Y_EntryKind<Base>::InitPreisBasis(const Y_AtArtikelPreisBasis& art) {
  const Y_Waehrung* waehrung = this->GetMandantenWaehrungIntern();
  // There are just two price objects: every kind of price that is not by hand gets a sales price,
  // while m_preisBasis keeps the value that was passed.
  if (art.IstHandEingabe())
    this->m_artikelPreis.ChangePreisBasisTo(std::make_unique<Y_HandeingabePreisBasis>(waehrung));
  else this->m_artikelPreis.ChangePreisBasisTo(std::make_unique<Y_VerkaufsPreisBasis>(waehrung));
  if (!s_isPosition<Base>) this->m_artikelPreis.ChangePreisDarstTo(Y_AtZubehoerPreisDarst::EinzelPreis());
  this->m_preisBasis = art;
}

template <class Base>
bool Y_EntryKind<Base>::SetPreisBasisInternTo(Y_PosTabEntryPreisManager& manager, const Y_AtArtikelPreisBasis& art) {
  const Y_PosTabEntryAccess aenderung(this);
  if (art == this->m_preisBasis) return true;
  // The member follows only when the manager has converted the price. After a failure both still
  // describe the old basis.
  if (!manager.ChangePreisBasisTo(this->m_artikelPreis, art, this->m_artikelZeit))
    return YReportError(L"ERF_ERR_CHANGE_PREISBASIS", {}, manager.GetError());
  this->m_preisBasis = art;
  return true;
}

template <class Base>
bool Y_EntryKind<Base>::ChangeMontageArt(Y_AtMontageArt& art, const Y_AtMontageArt& neu) {
  if (art == neu) return true;
  // The price is touched only when exactly one of the two kinds is mounting material. A change
  // within the same group just marks the service as changed.
  const bool toggles = Y_Material::IsMontageMaterial(art) != Y_Material::IsMontageMaterial(neu);
  Y_ArtikelPreis& preis = this->m_artikelPreis;
  if (Y_Error error; toggles && !(preis.CanToggleMontagePart() && preis.ToggleMontagePart(error)))
    return YReportError(L"ERF_ERR_CHANGE_MONTAGEART", {}, error);
  // art refers to the caller's own value, so it is set only after the price has been converted and
  // stays as it was on failure.
  art = neu;
  this->SetDirty(toggles ? IPosTabEntry::CausePreis : IPosTabEntry::CauseDienstleistung);
  return true;
}

// ---- Refused

template <class Base>
bool Y_EntryKind<Base>::SetPosTabEntryData(Y_ExchangeItemClass&, Y_ErrorLog&) {
  return YForbiddenCall();
}
template <class Base>
bool Y_EntryKind<Base>::UpdateZuordnungsDaten(Y_ExchangeItemClass*, const Y_MultiState&, const Y_MultiState&,
                                              Y_ErrorLog&) {
  return YForbiddenCall();
}
template <class Base>
bool Y_EntryKind<Base>::UpdateAuswertungsDaten(Y_ExchangeItemClass*, Y_ErrorLog&) {
  return YForbiddenCall();
}
template <class Base>
bool Y_EntryKind<Base>::ApplyKalkSchema(const Y_KalkSchema&, const Y_ObjektKalkulationSettings&,
                                        const Y_OptimierteKalkulationSettings&) {
  return YForbiddenCall();
}
template <class Base>
bool Y_EntryKind<Base>::ApplyKalkSchema(const Y_KalkSchema&, const Y_ObjektKalkulationSettings&) {
  return YForbiddenCall();
}
// The three overloads are refused one by one. A kind that overrides one of them still refuses the
// other two.
template <class Base>
bool Y_EntryKind<Base>::ApplyKalkSchema(const Y_KalkSchema&) {
  return YForbiddenCall();
}
template <class Base>
bool Y_EntryKind<Base>::ApplyRabattSchema(const Y_Rabattschema&, bool) {
  return YForbiddenCall();
}
template <class Base>
bool Y_EntryKind<Base>::ChangeAuswertungToKalkulation() {
  return YForbiddenCall();
}
template <class Base>
bool Y_EntryKind<Base>::CopyFromImportedPosTabEntry(const IPosTabEntry*) {
  return YForbiddenCall();
}

// The templates are defined in this source file, so other units can use only the levels that are
// instantiated here. A new level needs a line here and a matching extern declaration in the
// header, or the linker will not find its methods.
template class Y_EntryKind<Y_PositionEntry>;
template class Y_EntryKind<Y_SubPositionEntry>;
template class Y_EntryKind<Y_FolgeZubehoerEntry>;
template class Y_EntryKind<Y_PosExtensionEntry>;
