/*
 * Lists the document kinds once, as rows of factory, test, key and database number. Y_ENUM_VALUES
 * expands the list three times, into row indexes, table rows and member functions, so the three
 * cannot get out of step.
 */
#pragma once

/* Row and database number differ: Angebot is row 2 but number 10. A new row may go between others,
   because archives hold the key, but existing keys and numbers must stay. The negative numbers
   keep the first two out of choosers, while Set still accepts their keys. */
#define Y_AT_VKBELEGART(V) \
  V(Vorgang, IstVorgang, L"VKBELEGART_00_VORGANG", -1) \
  V(ObjVorgang, IstObjVorgang, L"VKBELEGART_01_OBJVORGANG", -2) \
  V(Angebot, IstAngebot, L"VKBELEGART_10_ANGEBOT", 10) \
  V(Lv, IstLv, L"VKBELEGART_12_LV", 12) \
  V(HauptAuftrag, IstHauptAuftrag, L"VKBELEGART_15_HAUPTAUFTRAG", 15) \
  V(Auftrag, IstAuftrag, L"VKBELEGART_20_AUFTRAG", 20) \
  V(BetriebsAuftrag, IstBetriebsAuftrag, L"VKBELEGART_25_BETRIEBSAUFTRAG", 25) \
  V(Lieferschein, IstLieferschein, L"VKBELEGART_30_LIEFERSCHEIN", 30) \
  V(LvAbrechnung, IstLvAbrechnung, L"VKBELEGART_35_LVABRECHNUNG", 35) \
  V(Rechnung, IstRechnung, L"VKBELEGART_40_RECHNUNG", 40) \
  V(AbZahlung, IstAbZahlung, L"VKBELEGART_41_ABZAHLUNG", 41) \
  V(TeilRechnung, IstTeilRechnung, L"VKBELEGART_42_TEILRECHNUNG", 42) \
  V(SchlussRechnung, IstSchlussRechnung, L"VKBELEGART_43_SCHLUSSRECHNUNG", 43) \
  V(Buergschaft, IstBuergschaft, L"VKBELEGART_44_BUERGSCHAFT", 44) \
  V(Gutschrift, IstGutschrift, L"VKBELEGART_50_GUTSCHRIFT", 50) \
  V(Vertrag, IstVertrag, L"VKBELEGART_60_VERTRAG", 60) \
  V(EingehendeAnfrage, IstEingehendeAnfrage, L"VKBELEGART_70_EINGEHENDEANFRAGE", 70) \
  V(EingehendeBestellung, IstEingehendeBestellung, L"VKBELEGART_71_EINGEHENDEBESTELLUNG", 71) \
  V(EingehenderAustauschBeleg, IstEingehenderAustauschBeleg, L"VKBELEGART_72_EINGEHENDERAUSTAUSCHBELEG", 72) \
  V(AusgehendeAnfrage, IstAusgehendeAnfrage, L"VKBELEGART_80_AUSGEHENDEANFRAGE", 80) \
  V(AusgehendeBestellung, IstAusgehendeBestellung, L"VKBELEGART_81_AUSGEHENDEBESTELLUNG", 81) \
  V(AusgehenderAustauschBeleg, IstAusgehenderAustauschBeleg, L"VKBELEGART_82_AUSGEHENDERAUSTAUSCHBELEG", 82)
