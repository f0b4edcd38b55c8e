/*
 * Sets up a quote and fills its table through the factory: an entry is created, filled from master
 * data and then handed over to the table or position. Each step goes through Verlange.
 */
#include "support/TestBeleg.h"

#include "lumo/postab/YPosTabEntryFactory.h"

using Factory = Y_PosTabEntryFactory;

TestBeleg::TestBeleg(const Y_ID& regionalschemaDesKunden) : TestVorgang(regionalschemaDesKunden) {
  beleg = &Neu(L"Y_Angebot");
  posTab = beleg->GetPositionsDaten();
  posTab->SetPosNrInkrMode(InkrErsteEbene);
}

// Missing daten count as a failure too. The log is copied to errors before Verlange, so that the
// reasons are on record when it fails.
void TestBeleg::Fill(IPosTabEntry& entry, std::unique_ptr<Y_ExchangeItemClass> daten) {
  Y_ErrorLog log;
  const bool ok = daten && entry.SetPosTabEntryData(*daten, log);
  if (!ok) errors.messages.insert(errors.messages.end(), log.begin(), log.end());
  Verlange(ok, "filling an entry");
}

Y_ArtikelEntry& TestBeleg::AddArtikel(const Y_ID& artikel, int stueck) {
  auto neu = Factory::CreateArtikelEntry(posTab);
  // Taken before the move, which leaves neu empty.
  Y_ArtikelEntry& entry = *neu;
  Fill(entry, Artikel::CreateDaten(artikel));
  // After Fill, so that the master data cannot overwrite the count.
  entry.SetStueck(stueck);
  Verlange(posTab->AddTail(std::move(neu)), "adding an article");
  return entry;
}

Y_KonstruktionsEntry& TestBeleg::AddFenster(const Technik::Entwurf& entwurf, int stueck) {
  // Goes by the owner of posTab, so it follows when a test sets another table.
  return AddKonstruktion(*posTab->GetOwner(), entwurf, stueck);
}

IPositionEntry& TestBeleg::AddZeile(const Y_LStringW& className) {
  Verlange(posTab->AddTail(Factory::CreatePositionByClassName(posTab, className)), "adding a line");
  return *posTab->pLast();
}

Y_ZubehoerEntry& TestBeleg::AddZubehoer(IPositionEntry& position, const Y_ID& artikel) {
  auto neu = Factory::CreateZubehoerEntry(&position);
  Y_ZubehoerEntry& entry = *neu;
  Fill(entry, Artikel::CreateDaten(artikel));
  Verlange(position.AppendZubehoer(std::move(neu)), "adding an accessory");
  Update(position);
  return entry;
}

void TestBeleg::Update(IPositionEntry& position) {
  Y_ListPos pos;
  // Sets pos, which UpdateAt needs; the table is the position's own, not posTab.
  position.GetPosTab()->pFindKey(position.GetKid(), pos);
  Verlange(position.GetPosTab()->UpdateAt(pos, &position), "updating a position");
}
