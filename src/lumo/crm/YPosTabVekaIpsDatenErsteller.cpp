/*
 * Writes the positions of an order, with their accessories and extensions, into the list
 * "datenpositionen". DoWork has to run Init before the walk, because prices and texts depend on
 * it; VisitPosTab does not do so itself. EntryToExchangeItem builds an item in layers: fields
 * common to the entries, then those of a position, then those of a construction, which also takes
 * in values stored by the technique module.
 */
#include "lumo/crm/YPosTabVekaIpsDatenErsteller.h"

#include "lumo/entries/YArchivedItem.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/measures/IMass.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/takeover/YPositionsUebernahmeInBestellungManager.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/trade/YAtPositionsArt.h"
#include "platform/trade/YEinheitId.h"

using Ersteller = Y_PosTabVekaIpsDatenErsteller;

// The conversion lies in SetValue, which takes over a quantity into one whose unit is already
// millimetres: 1.25 m comes back as 1250.
static double InMillimeter(const Y_Menge& laenge) {
  Y_Menge millimeter(Y_EinheitId::Millimeter);
  millimeter.SetValue(laenge);
  return millimeter.GetValue();
}

// Takes the usual set of written kinds and clears the bits of free positions and variants. The
// target list is created here, once per object, and belongs to the tree of ziel, which must
// outlive this object. A null ziel leaves m_positionen null, and VisitPosTab then returns false.
Ersteller::Y_PosTabVekaIpsDatenErsteller(IWorkSpace* workSpace, Item* ziel, IWorkerThread* thread)
    : Y_VekaIpsDatenErstellerBasis(workSpace, ziel, thread),
      Y_PosTabBaumErsteller({.Geschrieben = Aufbau().Geschrieben & ~(FreePositionEntry | KonstruktionsVarEntry),
                             .Zubehoere = L"datenzubehoere",
                             .Extensions = L"datenposergaenzungen",
                             .FolgeZubehoere = L"datenfolgezubehoere"},
                            GetError()),
      m_positionen(ziel ? &ziel->AddNew<Liste>(L"datenpositionen") : nullptr) {}

bool Ersteller::DoWork(Y_PosTab* posTab, const Y_VekaIpsExportSettings& settings) {
  if (!posTab) return false;
  Init(posTab->GetOwner(), settings);  // without formats prices and dates stay empty
  return !HasToAbort() && VisitPosTab(posTab);
}

bool Ersteller::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab || !m_positionen) return false;
  const bool ok = WritePositionen(*posTab, *m_positionen, GetWorkerThread());
  // Runs even if writing failed, which is why the result is kept in ok first.
  TellUnzugeordnete();
  return ok;
}

Y_LStringW Ersteller::GetItemName(const IPosTabEntry& entry, Kinds) const {
  if (entry.IsPosition()) return L"position";
  if (entry.IsZubehoer()) return L"zubehoer";
  // The last name is the fallback for an entry that is neither position, accessory nor extension.
  return entry.IsPosExtension() ? L"posergaenzung" : L"folgezubehoer";
}

bool Ersteller::EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) {
  bool ok = EntryDataToExchangeItem(entry, item);
  // Entries below a position end here. The internal flag is left out when their common data
  // failed.
  if (!entry.IsPosition()) return ok && item.AddItem(L"intern", IsIntern(entry));
  // Position data is skipped after a failure, but a construction's own data is still attempted;
  // the &= keeps the earlier failure in the result.
  ok = ok && PositionDataToExchangeItem(static_cast<IPositionEntry&>(entry), item);
  if (kind == KonstruktionsEntry)
    ok &= KonstruktionsDataToExchangeItem(static_cast<Y_KonstruktionsEntry&>(entry), item);
  return ok;
}

bool Ersteller::EntryDataToExchangeItem(const IPosTabEntry& entry, Item& item) {
  item.AddItem(L"typ", Y_AtPositionsArt(entry.LowerClassName()).GetT());
  item.AddItem(L"stueck", entry.GetStueck());
  item.AddItem(L"nummer", entry.GetArtikelNr());
  item.AddItem(L"kurzbezeichnung", entry.GetKurzBez());
  item.AddItem(L"bedarf", entry.IsBedarf());
  item.AddItem(L"nachtrag", entry.IsNachtrag());
  item.AddItem(L"alternativ", entry.IsAlternativ());
  item.AddItem(L"posnotizen", entry.GetNotiz(L" "));
  item.AddItem(L"pospreis", GetValueFormattedAsPreis(entry.GetArtikelPreis().GetArtikelPreis(m_ansicht)));
  item.AddItem(L"posgewicht", MakeString(entry.GetGewicht().GetValue(), 2));
  // Counts are no lengths and are left out. The other measures are written in millimetres with one
  // decimal, whatever unit they were entered in.
  for (const IMass* mass : entry.GetArtikelMenge().GetEinzelMengen())
    if (!mass->IsAnzahl()) item.AddItem(GetMassKey(*mass), MakeString(InMillimeter(mass->GetMenge()), 1));
  return LangTextToExchangeItem(entry, L"postext", item);
}

bool Ersteller::PositionDataToExchangeItem(const IPositionEntry& position, Item& item) {
  // Reports the discarded pieces; it has no influence on the result.
  YTellVerworfeneBestellt(position, position.GetVerworfeneStueckZahl());
  item.AddItem(L"posnummer", position.GetPosNbr().ToString());
  item.AddItem(L"posnummerarchitekt", position.GetPosNbrArchitekt().ToString());
  const bool ok = LangTextToExchangeItem(position.GetHinweisText(), L"poshinweis", item);
  AddTermin(item, {L"posliefertermin", L"posliefertermin_kw", L"posliefertermin_bem"}, position.GetLieferTermin());
  return ok;
}

bool Ersteller::KonstruktionsDataToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item) {
  AddContent(item, L"baunummern", konstruktion.GetBaunummernAsString(L" "));
  // A failed picture is remembered, and the technique data is still added.
  const bool ok = YAddObject(item, L"skizzeposition", konstruktion.GetPicture());
  return TechnikIpsDataToExchangeItem(konstruktion, item) && ok;
}

// What the technique module has stored for this interface joins the values of the position.
bool Ersteller::TechnikIpsDataToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item) {
  const Y_TechnikIpsDataInfo* const info = konstruktion.GetTechnikInfos().GetTechnikIpsDataInfo();
  // A construction without stored data is a normal case and succeeds.
  if (!info) return true;
  Y_ArchivedItem gespeichert;
  gespeichert.SetArchive(info->GetRawData().ToKArchiveSC());
  Item* const daten = YItemClass(gespeichert.Get());
  // Two failures are told apart: a tree without "position" is reported by the key check, while
  // data that yields no tree at all skips the check and gets the message below.
  if (daten && !Y_YappfwModulHelper::CheckXKeyPresence({L"position"}, daten, GetError())) return false;
  Item* const position = daten ? daten->GetItemClass(L"position") : nullptr;
  if (!position) return YFail(GetError(), L"ERF_ERR_NO_POS_IPSDATA_PRESENT", konstruktion);
  // daten points into gespeichert, so the children have to change owner before that local object
  // is destroyed.
  item.AdoptChildsFrom(*position);
  return true;
}
