/*
 * Turns a totals line into a row of view cells and takes an edited row back. On the way out,
 * ToViewContainer chooses the side, partner or company, by the kind of data, lets GetZellen work
 * out values and draw modes, and adds the cells in a fixed order. On the way back the cells are
 * consumed by position, so even an unwanted one has to be skipped. FromViewContainer takes over
 * the print text alone, ReadZuAbschlagRow also the short name, the percentage with its sign, and
 * the amount.
 */
#include "lumo/prices/YBetrag.h"
#include "lumo/process/YZuAbschlagInfoManager.h"
#include "lumo/settlement/YValidatorFactory.h"
#include "lumo/totalstable/YSumTabEntry.h"
#include "platform/appfw/YViewContainer.h"

namespace {
// Beside the partner's amounts stands the company's text, but a text with marks, which name amounts and dates. An
// edited one goes back where it came from.
Y_LumoAnsicht GetTextAnsicht(const ISumTabEntry& zeile, At_KindOfVcData kind) {
  if (zeile.SupportsTMLangText()) return Y_LumoAnsicht(kind == VcDataMandant);
  return Y_LumoAnsicht(kind != VcDataGpText);
}

// If Get stores nothing, the flag stays false and the value behind it counts as unchanged.
bool ReadFlag(Y_ViewContainer& row) {
  bool flag = false;
  row.Get(flag);
  return flag;
}
}  // namespace

Y_LumoAnsicht Y_SumTabEntry::GetAnsicht(const Y_ViewContainer& row) {
  return Y_LumoAnsicht(row.GetDataKind() == VcDataMandant);
}

Y_SumTabEntry::Zellen Y_SumTabEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen;
  zellen.Info = Y_ZuAbschlagInfoManager::GetSymbole({.error = HasError()});
  // The sign has a cell of its own: -3 is shown as 3 with Negativ set, and ReadZuAbschlagRow joins
  // the two again.
  zellen.Prozent = std::abs(m_prozent.GetValue());
  zellen.Negativ = m_prozent.GetValue() < 0;
  zellen.ProzentMode = zellen.VorzeichenMode = m_absolut ? Leer : Normal;
  zellen.Betrag = GetZuschlagBetrag(ansicht);
  return zellen;
}

Y_SumTabEntry::Zellen Y_SumTabEntry::GetSummenZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen;
  zellen.Prozent = std::abs(m_prozent.GetValue());
  zellen.Betrag = GetEndBetrag(ansicht);
  zellen.AusgangMode = zellen.KurzBezMode = zellen.ProzentMode = zellen.VorzeichenMode = Leer;
  return zellen;
}

bool Y_SumTabEntry::ToViewContainer(Y_ViewContainerSequenz& rows) const {
  const Y_LumoAnsicht ansicht(rows.GetDataKind() == VcDataMandant);
  Y_ArchiveRef text;
  const Y_LumoAnsicht textAnsicht = GetTextAnsicht(*this, rows.GetDataKind());
  // A long text that cannot be had ends the method before a row is added, and the line stays
  // dirty.
  if (!SupportsTMLangText()) m_druckText.GetText(GetIsoSprachCode(textAnsicht), text, NoError());
  else if (!GetLangText(text, textAnsicht)) return false;
  const Zellen zellen = GetZellen(ansicht);
  const std::shared_ptr<const Y_Validator> validator =
      Y_SumTabValidatorFactory().CreatePreisValidator(GetWaehrungIntern(ansicht));

  Y_ViewContainer row(L"ToView", rows.GetDataKind(), 20);
  const auto add = [&](int drawMode, Y_ViewValue value) {
    row.Add(drawMode);
    row.Add(std::move(value));
  };
  row.Add(IsDirty(DirtyZeile));
  row.Add(m_kid);
  row.Add(ClassName());
  add(zellen.Info.IsEmpty() ? zellen.InfoOhneSymbol : Normal, zellen.Info);
  row.Add(GetAusgangsBetrag(ansicht), zellen.AusgangMode, validator);
  add(zellen.KurzBezMode, GetKurzBez());
  add(zellen.TextMode, text);
  add(zellen.ProzentMode, zellen.Prozent);
  add(zellen.VorzeichenMode, zellen.Negativ);
  row.Add(zellen.Betrag, zellen.BetragMode, validator);
  row.Add(zellen.Sichtbar);
  rows.AddTail(std::move(row));
  // The row already carries the dirty state, so it can be cleared once the row has been added.
  m_dirty.ResetState(DirtyZeile);
  return true;
}

// An edited row has five cells that are only shown, and then each value behind a flag that says whether it was changed.

bool Y_SumTabEntry::FromViewContainer(Y_ViewContainer& row) {
  // Five shown cells, then the flag and the value of the short name, which is not taken over here.
  row.Skip(7);
  ReadDruckText(row);
  return true;
}

void Y_SumTabEntry::ReadDruckText(Y_ViewContainer& row) {
  // The unchanged text is skipped too, or the next flag would be read from its cell.
  if (!ReadFlag(row)) return row.Skip();
  Y_Error error;
  if (!SetDruckTxt(GetTextAnsicht(*this, row.GetDataKind()), row.GetBlob(), error)) YReportError(error);
}

bool Y_SumTabEntry::ReadZuAbschlagRow(Y_ViewContainer& row) {
  row.Skip(5);
  if (ReadFlag(row)) m_kurzBez = row.GetString();
  else row.Skip();
  ReadDruckText(row);

  // Rate and sign are read in full before either is used, since a change of one needs the other: 3
  // with a negative sign becomes -3.
  const bool neuerSatz = ReadFlag(row);
  double satz = 0;
  row.Get(satz);
  const bool neuesVorzeichen = ReadFlag(row);
  const bool negativ = ReadFlag(row);
  if ((neuerSatz || neuesVorzeichen) && !m_absolut)  // by what is no number the discount would be lost
    SetZuschlagProzentTo(!YIsBetrag(satz) ? m_prozent : Y_Prozent(negativ ? -satz : satz));
  // The flag comes first in the condition, so its cell is consumed for a percentage line as well.
  if (ReadFlag(row) && m_absolut) SetZuschlagBetragTo(GetAnsicht(row), row.GetCurrency());
  return true;
}
