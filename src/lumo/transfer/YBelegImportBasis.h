#pragma once
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/transfer/YImportValidationContext.h"
#include "lumo/transfer/YTransferImportBasis.h"

// Makes a new incoming document of a file. It belongs to the process, and has the next number of it, but the caller has
// yet to insert it there. After a failure the process is as it was, and the caller's pointer too.
class Y_BelegImportBasis : public Y_TransferImportBasis {
 public:
  using Beleg = std::unique_ptr<Y_InTransferBeleg>;
  bool DoWork(Beleg& beleg, const Y_TransferBelegImportSettings& settings);

 protected:
  Y_BelegImportBasis(Y_VkVorgang* vorgang, IWorkerThread* thread) : Y_TransferImportBasis(thread), m_vorgang(vorgang) {}
  struct Datei {
    Y_ExchangeItemClass& Root;
    Y_TransferBelegHeader& Header;
    const Y_BelegImportValidationContext& Context;
    const Y_TransferBelegImportSettings& Settings;
  };
  virtual Beleg ProcessDatei(const Datei& datei) = 0;  // null: failed

  // The way of all formats. The settings are those that their readers and checkers take, if any.
  template <class Einleser, class Pruefer, class... Settings>
  Beleg Process(const Datei& datei, Einleser&& einleser, Pruefer&& pruefer, const Settings&... settings) {
    return Walk(
        datei, einleser,
        [&](Y_InTransferBeleg* neu) { return einleser.DoWork(neu, &datei.Root, settings..., datei.Context); }, pruefer,
        [&](Y_InTransferBeleg* neu) { return pruefer.DoWork(neu, settings...); });
  }
  Beleg CreateBeleg(const Y_ExchangeItemClass& root);  // of the class that the root is named after

 private:
  using Schritt = std::function<bool(Y_InTransferBeleg*)>;
  Beleg Walk(const Datei& datei, Y_TransferDatenEinleserBasis& einleser, const Schritt& lies,
             Y_TransferDatenBasis& pruefer, const Schritt& pruefe);

  Y_VkVorgang* m_vorgang;
};
