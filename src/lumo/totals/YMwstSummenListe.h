#pragma once
#include "lumo/totals/YSummenListe.h"
#include "platform/trade/YProzent.h"

class Y_MwstSummenListEntry {
  Y_SUMMEN_EINTRAG(Y_MwstSummenListEntry, 1)
  Y_Prozent MwstPrz{};
  Y_Currency MwstSumme{}, NettoSumme{};
};

// One entry for each VAT line; two may have the same rate.
class Y_MwstSummenListe : public Y_SummenListe<Y_MwstSummenListEntry> {
  Y_CLASSNAME(Y_MwstSummenListe)
  Y_Currency GetNettoSumme() const { return Summe(&Y_MwstSummenListEntry::NettoSumme); }
  Y_Currency GetMwstSumme() const { return Summe(&Y_MwstSummenListEntry::MwstSumme); }
};
