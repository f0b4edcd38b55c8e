/*
 * Rewrites sparse order lines in place until they have the items of a full one.
 * ErgaenzeImportDaten sorts a line by its class name, sets the price items and passes articles and
 * accessories to the functions of the format, while constructions and add-ons get their evaluation
 * and measures directly. The measure functions share two steps: NameMasse renames the measures and
 * returns the dimensions found as bits, and PutVermassung turns such bits into a measuring type.
 * Failures are logged and come back as false.
 */
#include "lumo/import/YPosTabFremdDatenEinleser.h"

#include "lumo/entries/YTechnikTeil.h"
#include "lumo/measures/YMass.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "platform/appfw/YAtMontageArt.h"
#include "platform/appfw/YFormel.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAtMengenBasis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YCharacters.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"

using Self = Y_PosTabFremdDatenEinleser;

static constexpr Y_LStringW s_massTexte[] = {L"LUMO_DIM0", L"LUMO_DIM1", L"LUMO_DIM2", L"LUMO_DIM3"};

namespace {
using Class = Y_ExchangeItemClass;

X_Blob Platzhalter() {  // for technical data that are still to be made
  return X_Blob(Y_TechnikTeil::LeereDaten().GetDataUncompressed());
}

// ---- Measures

enum Dimension { Anzahl = 1, Breite = 2, Hoehe = 4, Tiefe = 8, Doppelt = 16, Unlesbar = 32 };
// Index i here, s_massTexte[i] and the bit 1 << i of Dimension belong together: i = 2 is hoehe
// with bit 4. A change of order has to be made in all three.
constexpr Y_LStringW s_dimensionen[] = {L"anzahl", L"breite", L"hoehe", L"tiefe"};
// The combinations that PutVermassung accepts. Others, such as Hoehe alone (4) or a set that
// contains Doppelt, are not found and the line is refused there.
constexpr std::pair<int, Y_LStringW> s_vermassungen[] = {
    {0, L"ARTMASSE_OHNE"},
    {Anzahl, L"ARTMASSE_ANZAHL"},
    {Breite, L"ARTMASSE_BREITE"},
    {Anzahl | Breite, L"ARTMASSE_ANZ+BRE"},
    {Breite | Hoehe, L"ARTMASSE_BRE+HOE"},
    {Anzahl | Breite | Hoehe, L"ARTMASSE_ANZ+BRE+HOE"},
    {Breite | Hoehe | Tiefe, L"ARTMASSE_BRE+HOE+TIE"},
    {Anzahl | Breite | Hoehe | Tiefe, L"ARTMASSE_ANZ+BRE+HOE+TIE"}};

// Gives the measures of these dimensions their class and their caption, and answers which ones the line has.
int NameMasse(Class& item, const Y_LStringW& klasse, int dimensionen, Y_ErrorLog& log,
              const std::function<bool(Class& mass)>& ergaenze = nullptr) {
  Y_Error error;
  const Y_ExchangeItemSequence* const masse = YRequiredSequence(item, L"masse", &error);
  log.AddError(error);
  if (!masse) return Unlesbar;
  int gefunden = 0;
  for (const auto& element : *masse) {
    Class* const mass = YItemClass(element.get());
    if (!mass) {  // a bare number: to pass it over would lose a measure
      YFail(log, L"YCORE_ERR_XITEM_INCOMPLETE", {YExcerpt(element->GetName())});
      return Unlesbar;
    }
    for (int i = 0; i < 4; ++i) {
      // A dimension that was not asked for keeps its name and is not counted, such as tiefe in a
      // construction.
      if (!(dimensionen & 1 << i) || !mass->Equals(s_dimensionen[i])) continue;
      mass->SetName(klasse + s_dimensionen[i]);
      mass->SetItem(L"mass_text", YTextOf(s_massTexte[i]));
      if (ergaenze && !ergaenze(*mass)) return Unlesbar;
      // Breite and hoehe give 2 | 4 = 6. A second breite adds Doppelt instead of vanishing in the
      // same bit, which makes 22, and no measuring type has that number.
      gefunden |= gefunden & 1 << i ? Doppelt : 1 << i;
    }
  }
  return gefunden;
}

const IEinheit* LiesEinheit(const Class& item) {  // null: there is no such unit here
  Y_LStringW einheit;
  YReadValue(item, L"einheit", einheit);
  return YGetEinheitenServer().GetEntryByKurzBez(einheit);
}

bool PutVermassung(Class& item, int dimensionen, bool aufmass, Y_ErrorLog& log) {
  // No message here, since the cause was reported where the measures were read.
  if (dimensionen == Unlesbar) return false;
  const auto* const art = std::ranges::find(s_vermassungen, dimensionen, &std::pair<int, Y_LStringW>::first);
  if (art == std::end(s_vermassungen)) return YFail(log, L"STD_ERROR", {L"unbekannte vermassungsart"});
  item.SetItem(L"aufmass", aufmass);
  item.SetItem(L"vermassung", art->second);
  // Fills a gap only; a basis that is already in the item stays.
  item.AddItemIfNew(L"mengenbasis", Y_AtMengenBasis::Handeingabe().Get());
  return true;
}
}  // namespace

void Self::SetHandMenge(Class& item) { item.SetItem(L"mengenbasis", Y_AtMengenBasis::Handeingabe().Get()); }

// Constructions and add-ons have a width and a height, whichever the line names.
bool Self::ImportiereKonstruktionsMasse(Class& item, Y_ErrorLog& log) {
  SetHandMenge(item);
  // The found bits are compared with Unlesbar and then dropped. A line that names just breite
  // still gets the type for width and height.
  return NameMasse(item, L"y_einzelmass", Breite | Hoehe, log) != Unlesbar &&
         PutVermassung(item, Breite | Hoehe, false, log);
}

bool Self::ImportiereAufmassListenMasse(Class& item, Y_ErrorLog& log) {
  // Makes a list of one: the number is renamed to mass0 and mass_count is 1. The key is checked
  // first because GetItem is dereferenced right after.
  const auto alsListe = [&](Class& mass) {
    if (!Y_YappfwModulHelper::CheckXKeyPresence({L"mass"}, &mass, log)) return false;
    mass.GetItem(L"mass")->SetName(L"mass0");
    return mass.SetItem(L"mass_count", 1);
  };
  SetHandMenge(item);
  return NameMasse(item, L"y_aufmasslistenmass", Breite | Hoehe, log, alsListe) != Unlesbar &&
         PutVermassung(item, Breite | Hoehe, true, log);
}

bool Self::ImportiereEinzelMasse(Class& item, Y_ErrorLog& log) {
  return PutVermassung(item, NameMasse(item, L"y_einzelmass", Anzahl | Breite | Hoehe | Tiefe, log), false, log);
}

// A measure that is only a number becomes the formula of that number: else the accessory would measure nothing. So does
// one that repeats its number as the formula: it is in the unit of the measure, where a formula counts in metres.
bool Self::ImportiereFormelMasse(Class& item, Y_ErrorLog& log) {
  // With 150 in centimetres and metres as the base unit, a missing formula or the formula 150
  // becomes that of 1.5. A formula that is not just this number stays. So does a measure whose
  // unit is unknown, and the answer is true then too, so it does not make the line unreadable.
  const auto alsFormel = [](Class& mass) {
    Y_LStringW formel;
    double wert = 0, zahl = 0;
    if (YReadValue(mass, L"mass_formel", formel)) formel = YTrim(formel);
    const IEinheit* const eigene = LiesEinheit(mass);
    const IEinheit* const basis = eigene ? Y_Mass::FindeBasisEinheit(eigene, NoError()) : nullptr;
    if (basis && YReadValue(mass, L"mass", wert) &&
        (formel.IsEmpty() || (formel.ToDouble(zahl, GetDecimalSeparatorIntern()) && zahl == wert)) &&
        Y_EinheitenUmrechner::ConvertDoubleValue(wert, eigene, basis, NoError()))
      mass.SetItem(L"mass_formel", Y_Formel::GetTFormelString(X_Double(wert).ToString(), GetDecimalSeparatorIntern()));
    return true;
  };
  return PutVermassung(item, NameMasse(item, L"y_formelmass", Anzahl | Breite | Hoehe | Tiefe, log, alsFormel), false,
                       log);
}

// ---- Lines

// The technique module prices a window or a shutter by the piece. Its sender may do so by the square metre.
static void ZaehleStueck(Class& item) {
  const IEinheit *const eigene = LiesEinheit(item), *const stueck = YGetEinheitenServer().GetEntry(Y_EinheitId::Stueck);
  double menge = 0, preis = 0;
  // Lines already counted by the piece, or without unit, price or quantity, stay as they are. Zero
  // does too, since the converted quantity becomes a divisor below.
  if (!eigene || !stueck || eigene == stueck || !YReadValue(item, L"a_preis", preis) ||
      !YReadValue(item, L"menge", menge) || menge == 0)
    return;
  double anzahl = menge;
  // If the unit does not convert to pieces, the line counts as one piece with the sign of its
  // quantity. 2.5 at 100 becomes 1 at 250, and -2.5 at 100 becomes -1 at 250, so the total of the
  // line is kept.
  if (!Y_EinheitenUmrechner::ConvertDoubleValue(anzahl, eigene, stueck, NoError())) anzahl = menge > 0 ? 1 : -1;
  item.SetItem(L"a_preis", preis * menge / anzahl);
  item.SetItem(L"menge", anzahl);
  item.SetItem(L"einheit", stueck->GetKurzBez());
}

bool Self::ReadBestellung(Y_PosTab* posTab, int version) {
  return ReadPositionen(posTab,
                        {.VersionsKey = L"version", .Version = version, .MitHooks = false, .MitUnterEntries = true});
}

bool Self::ErgaenzeImportDaten(Class& item, Y_ErrorLog& log) {
  const bool artikel = IsOneOf(item, {L"Y_ArtikelEntry", L"Y_FreeArtikelEntry", L"Y_TechnikArtikelEntry"});
  const bool zubehoer = IsOneOf(item, {L"Y_ZubehoerEntry", L"Y_FreeZubehoerEntry", L"Y_TechnikZubehoerEntry",
                                       L"Y_StueckListEntry", L"Y_TechnikStueckListEntry"});
  const bool anbau = item.Equals(L"Y_AnbauEntry");
  if (IsOneOf(item, {L"Y_KonstruktionsEntry", L"Y_AnbauEntry", L"Y_TechnikArtikelEntry", L"Y_TechnikZubehoerEntry"}))
    ZaehleStueck(item);
  item.SetItem(L"preismodus", GetPreisModus());
  item.SetItem(L"preisbasis_art", L"Y_VerkaufsPreisBasis");
  if (zubehoer || anbau) {
    // Y_ImportedEntry names intern among its required keys, so accessories and add-ons are given a
    // value here.
    item.SetItem(L"intern", false);
    item.SetItem(L"preis_darst", Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  }
  if (artikel || zubehoer) {
    item.SetItem(L"montageart", Y_AtMontageArt::OhneMontage().Get());
    // Articles and accessories end here; evaluation and measures are up to the format.
    return artikel ? CompleteArtikel(item, log) : CompleteZubehoer(item, log);
  }
  if (!anbau && !item.Equals(L"Y_KonstruktionsEntry"))
    return YFail(log, L"STD_ERROR", {Y_PosTabEntryFactory::DescribeUnknown(item.GetName())});

  // Kept in ok rather than returned, and tested last below, so the measures are still read and
  // their errors logged after a failure here.
  const bool ok = SetzeTechnikAuswertung(item, log);
  if (anbau) return ImportiereAufmassListenMasse(item, log) && ok;
  // Technical data that the line brings are kept, and the placeholder goes in just where they are
  // missing. Add-ons have left by now and get none.
  item.AddItemIfNew(L"gddaten", Platzhalter());
  item.AddItemIfNew(L"tecdaten", Platzhalter());
  return ImportiereKonstruktionsMasse(item, log) && ok;
}
