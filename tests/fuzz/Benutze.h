#pragma once
#include <iostream>

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/core/YArchive.h"
#include "support/TestVorgang.h"

inline void Require(bool holds, const char* what) {
  if (holds) return;
  std::cerr << "Does not hold: " << what << std::endl;
  std::abort();
}

// An exception that a reader has caught is no reason, but a check that it lacks.
inline void RequireGrund(const TestVorgang& test, Y_Error gruende) {
  for (const Y_ErrorLogEntry& meldung : test.errors.messages) gruende.AddTailError(meldung.Message);
  Require(
      !gruende.IsEmpty() && !std::ranges::count(gruende.ErrorItemListe(), L"YCORE_ERR_EXCEPTION", &Y_ErrorItem::GetKey),
      "a refusal has a reason");
}

// An empty one of the same customer, for a single run
inline std::unique_ptr<Y_VkVorgang> NeuerVorgang(const TestVorgang& test) {
  auto vorgang = Y_VKVorgangFactory::CreateVorgang(test.workSpace.get());
  Require(vorgang->SetGpData(test.CreatePartnerDaten(test.Kunde, L"K-100", Stammdaten::Inland), NoError()),
          "a process");
  vorgang->SetVorgangsNummer(L"V-2");
  return vorgang;
}

// What a user does with a document that a reader has accepted. A step may fail, but what is stored has to load again.
inline void Benutze(IBeleg& beleg) {
  beleg.AktualisiereAlles();
  Y_BelegDruckDatenErsteller(beleg.GetVorgang()->GetWorkSpace(), nullptr)
      .DoWork(&beleg, Y_LumoAnsicht::Gp(), {}, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer());

  Y_Archive archive;
  beleg.StoreToArchive(archive);
  const auto geladen = Y_BelegFactory::CreateBelegByClassName(beleg.GetVorgang(), beleg.ClassName());
  geladen->LoadFromArchive(archive);
  Require(!archive.IsDamaged() && archive.CurrentPos() == archive.Bufsize(), "a stored document loads");
  if (archive.Bufsize() % 2) geladen->AktualisiereAuswertung(nullptr);
}

inline void Benutze(Y_VkVorgang& vorgang) {
  for (IBeleg* const beleg : vorgang.GetBelegIterator())
    if (beleg) Benutze(*beleg);
}
