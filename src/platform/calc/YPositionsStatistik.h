#pragma once
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YTechnikInfos.h"
#include "platform/calc/YBerModus.h"
#include "platform/calc/YEinzelZeit.h"
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YMenge.h"
#include "platform/fwd.h"

class Y_PositionsStatistik : public Y_Record {  // the 30 values of a position in their order
  Y_RECORD(Y_PositionsStatistik)
  explicit Y_PositionsStatistik(const Y_ID& id = {});
  void SetPosTyp(const Y_AtPositionsArt& art);         // 1
  void SetPosTyp(const Y_AtZuAbschlagsArt& art);
  X_String ArtikelNr, ArtikelNrIntern, WarenTarifNr, KurzBez, SortKz;  // 2-6
  X_Bool   SkontoFaehig, KundenRabattFaehig, Abschlag;  //
  X_Id     WarenGruppe, Provision, Erloeskonto, FibuKostenStelle, Mwst, Mwst2;  // 9-14
  Y_TechnikInfos TechnikInfos;                         // 15
  Y_PictureHolder Picture;                             // 16
  Y_SingleLanguageRTFText LangText;                    // 17
  X_String PosNbr, PosNbrIntern, PosNbrArchitekt, Baunummern, Waehrung, PosStatus;  // 18-21, 24
  Y_FIELD(Y_Menge, Menge)                              // 22
  X_Int32  Stueck;                                     // 23
  X_Currency ArtikelPreis, DeckungsBeitrag, Gewinn, RabattBetragExtern, GrundPreis, VkBasisPreis, VkPreisBasis,
      MaterialKosten, MaterialGMKosten, FertigungsKosten, FertigungsGMKosten, EkPreis, LPreis;  // 25-37
  X_Currency ArtikelStueckPreis, EpDeckungsBeitrag, EpGewinn, EpRabatt, EpGrundPreis, EpBasisPreis, EpVerkaufsPreis,
      EpMaterialKosten, EpMaterialGMKosten, EpFertigungsKosten, EpFertigungsGMKosten, EpEinkaufsPreis,
      EpListenPreis;                                   // 38-50
  X_Currency ArtikelPreisNachRabatt, ArtikelStueckPreisNachRabatt;  // 51, 52
  Y_FIELD(Y_BerModiList, AModi)  Y_FIELD(Y_TechnikBerModiList, BModi)  // 53
  Y_MaterialListe MaterialListe;                       // 54
  Y_FIELD(Y_EinzelZeiten, ZeitenListe)                 // 55
};
using Y_PositionsStatistikListe = Y_ObjArray<Y_PositionsStatistik>;
