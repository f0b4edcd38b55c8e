#pragma once
#include <optional>

#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/YVisitor.h"

// What the creators of evaluation, CRM, IPS, declaration and provisioning data have in common: their tree, and the
// blocks that several of them write. A block that fails leaves what it has written, and most let the others go on.
class Y_ExportErstellerBasis : public Y_DataVisitor {
 public:
  Y_CLASSNAME(Y_ExportErstellerBasis)
  Y_ExchangeItemClass* GetExchangeData() const { return GetZiel(); }  // a tree of its own lives as long as the creator

 protected:
  using Item = Y_ExchangeItemClass;
  using Liste = Y_ExchangeItemSequence;
  using Y_DataVisitor::Y_DataVisitor;

  void AddVersion(int version) const;                         // under the name of the class, where there is a tree
  void ReportPositionProgress(const IPosTabEntry& position);  // counts on from call to call
  // Lets an undamaged document visit, and logs the tree unless the user has stopped the work.
  bool VisitAndLog(IBeleg& beleg, IBelegVisitor& visitor, const Y_LStringW& logName, const Y_LStringW& logKey);

  // Rich texts without their formats. Nothing: failed.
  std::optional<Y_LStringW> GetKlartext(const IRTFStream& text, const Y_LStringW& newLine);
  std::optional<Y_LStringW> GetKlartext(const Y_SingleLanguageRTFText& text, const Y_LStringW& newLine);
  std::optional<Y_LStringW> GetKlartext(const IPosTabEntry& entry, Y_LumoAnsicht ansicht, const Y_LStringW& newLine);

  // Short name and designation of a master record, short name and name of a user. Without one: null values, empty texts
  static void AddStammsatz(Item& item, const Y_LStringW& kurzKey, const Y_LStringW& langKey, const Y_Stammsatz* satz);
  static void AddUser(Item& item, const Y_LStringW& kurzKey, const Y_LStringW& nameKey, const IUser* user);
  static void AddBelegDaten(Item& item, const IBeleg& beleg);  // when it was changed, dated and entered
  static void AddGpNummern(Item& item, const Y_LStringW& nummer, const Y_LStringW& nummerIntern);
  static void AddGpListe(Item& item, const Y_LStringW& key, const Y_VkVorgang& vorgang,
                         bool (Y_GpToGpRelation::*gehoertDazu)() const);
  enum class Adresse { Post, Strasse };  // the second without post-office box and salutation of letters
  static void AddAnschrift(Item& item, const Y_Anschrift& anschrift, Adresse umfang = Adresse::Post);

  static Y_LStringW GetMassKey(const IMass& mass);
  static bool IsIntern(const IPosTabEntry& entry);  // of an entry below a position
  static bool HasRabattGruppe(const IPosTabEntry& entry);
  static Y_DrawOptions GetPictureDrawOptions();
  static int GetPictureNbrOfColours() { return 256; }

  Y_LumoAnsicht m_ansicht = Y_LumoAnsicht::Mandant();  // of all amounts

 private:
  int m_fortschritt = 0;
};
