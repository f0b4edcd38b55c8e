#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// The base of the helpers that an entry makes on the stack for one editing step: it collects why the step failed.
// Its static operations serve the host's editing screens and the checkers.
class Y_PosTabEntryManager : public IObject {
  Y_CLASS(Y_PosTabEntryManager)
  Y_Error& GetError() { return m_error; }

  // Choices for one entry, in place of what the list held. A purchase document offers the purchase price alone, every
  // other document all but that.
  static bool GetPreisBasisListe(Y_ListItemList& liste, const IPosTabEntry* entry);
  static bool GetTextBasisListe(Y_ListItemList& liste, const IPosTabEntry* entry);
  static bool GetMengenBasisListe(Y_ListItemList& liste, const IPosTabEntry* entry);
  static bool GetZubPreisDarstListe(Y_ListItemList& liste, const IZubehoerEntry* entry = nullptr);
  static bool GetPosExtensionPreisDarstListe(Y_ListItemList& liste, const IPosExtensionEntry* entry = nullptr);
  static bool GetFolgeZubPreisDarstListe(Y_ListItemList& liste);
  static bool GetFolgeZubPreisDarstListe(Y_ListItemList& liste, const IFolgeZubehoerEntry* entry);

  // Choices for the presets of a document. All but that of the add-ons begin with "not preset".
  static bool GetBelegEinstellungsZubehoerPreisDarstListe(Y_ListItemList& liste);
  static bool GetBelegEinstellungsZuschlagPreisDarstListe(Y_ListItemList& liste);
  static bool GetBelegEinstellungsAnbauPreisBasisListe(Y_ListItemList& liste);
  static bool GetBelegEinstellungsArtikelPreisBasisListe(Y_ListItemList& liste);
  static bool GetBelegEinstellungsKonstruktionsPreisBasisListe(Y_ListItemList& liste);
  static bool GetBelegEinstellungsZubehoerPreisBasisListe(Y_ListItemList& liste);

  // Moves what the technique module says about a technical article out of source, over what target held.
  static bool MergeTechnikArtikelServiceData(Y_ExchangeItem* target, Y_ExchangeItem* source, Y_Error& error);
  static bool CopyPositionDataFrom(Y_PositionEntry* position, const Y_AnbauEntry* anbau);

  static bool ValidateAlternativenZuordnung(const Y_PosTabEntryArt* art);  // true: its alternative has a text
  // True: the rule is broken.
  static bool ValidateAuswertBasis(const IAuswerteBasis* basis, Y_Error& error);
  static bool ValidateKalkPreisBasis(const IPosTabEntry* entry);
  static bool ValidateMassOutOfRange(const Y_ArtikelMenge& menge);
  static bool ValidatePosNbrLength(const Y_PosNummer& nummer, const Y_AtVKBelegArt& belegArt);

 protected:
  // The construction errors that came with data of the technique module. `take` gets them once it is known that the
  // data speak of errors at all, an empty log when there are none; then they move into the caller's log.
  static bool ReadKonstruktionsLog(const Y_ExchangeItem* data, Y_ErrorLog& log,
                                   const std::function<void(const Y_ErrorLog&)>& take);
  // Lets `add` make an entry of each element of the data's parts list. False: an element is no class item.
  bool WalkStueckliste(Y_ExchangeItem* data, const std::function<void(Y_ExchangeItemClass&)>& add);

  Y_Error m_error;
};
