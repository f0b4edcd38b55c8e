/*
 * Offers static helpers around files and price tables. CompressFile reads a whole file into
 * memory, packs it with zlib and writes the result beside it. Both LoadPreisTabelle overloads
 * share one template, which asks the service and builds the table from its answer. The rest checks
 * an access formula against a table and picks the price basis for an analysis.
 */
#include "platform/calc/YModulHelper.h"

#include <zlib.h>

#include <cerrno>
#include <cstdio>

#include "platform/appfw/YTechnikData.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YFileContent.h"
#include "platform/trade/YServiceCallProcessor.h"

namespace {
bool Pack(const std::string& bytes, std::string& gepackt) {
  // Adding 16 to the window bits makes zlib write a gzip header and trailer instead of its own.
  constexpr int gzip = MAX_WBITS + 16, memory = 8;  // the library's default
  z_stream strom{};
  if (deflateInit2(&strom, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzip, memory, Z_DEFAULT_STRATEGY) != Z_OK) return false;
  // The bound is the largest size the packed data can have, so a single deflate call with Z_FINISH
  // has room to complete.
  gepackt.resize(deflateBound(&strom, bytes.size()));
  strom.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  strom.avail_in = unsigned(bytes.size());  // of a file that YReadFile accepts
  strom.next_out = reinterpret_cast<Bytef*>(gepackt.data());
  strom.avail_out = unsigned(gepackt.size());
  const bool fertig = deflate(&strom, Z_FINISH) == Z_STREAM_END;
  // Cuts the buffer from the bound down to the bytes really written.
  gepackt.resize(strom.total_out);
  deflateEnd(&strom);
  return fertig;
}

// A template because the key is an X_Id or an X_String. Null comes back both when the service
// fails and when its answer holds no readable table, and error then has the reason.
template <class Schluessel>
std::unique_ptr<Y_PreisTabelle> LoadTabelle(Y_ServiceCallProcessor& service, const Y_LStringW& name,
                                            const Schluessel& schluessel, Y_Error& error) {
  Y_ExchangeItemClass anfrage(L"service_data");
  anfrage.AddItem(name, schluessel);
  if (!service.ProcessStocksvcServiceCall(L"LoadPreisTabelle", anfrage, nullptr)) {
    error.AddTailError(service.GetError());
    return nullptr;
  }
  auto tabelle = std::make_unique<Y_PreisTabelle>();
  return tabelle->LoadFromStammdaten(*service.ExtractAnswer(), error) ? std::move(tabelle) : nullptr;
}
}  // namespace

// For "liste.csv" the target is "liste.csv.gz". Reading and packing come before the target is
// opened, so a failure there creates no file.
bool Y_ModulHelper::CompressFile(Y_FileName& file, bool deleteSource, Y_Error& error) {
  Y_FileName ziel = file;
  ziel.ChangeExtension(file.GetExtenstion() + L".gz");  // also fits behind the longest name
  std::string bytes, gepackt;
  Y_FileWriter writer;
  if (!YReadFile(file, bytes, error)) return false;
  if (!Pack(bytes, gepackt)) return YFail(error, L"YCORE_ERR_FILE", {ziel.GetFileName(), L"zlib"});
  if (!writer.Open(ziel, error)) return false;
  writer.Write(gepackt);
  if (!writer.Close(error)) return false;
  // Up to here a failure leaves file naming the source. From here on it names the packed file,
  // even if deleting the source fails and the result is false.
  const Y_FileName quelle = std::exchange(file, ziel);
  if (!deleteSource || std::remove(quelle.GetFileName().ToUtf8().c_str()) == 0) return true;
  return YFail(error, L"YCORE_ERR_FILE", {quelle.GetFileName(), Y_LStringW::FromUtf8(std::strerror(errno))});
}

bool Y_ModulHelper::IsValidPreisTabellenFormel(const Y_PreisTabelle& tabelle, const Y_LStringW& formel,
                                               Y_Error& error) {
  // A temporary formula bound to the table does the check, so unknown marks are refused, and so is
  // an empty text.
  return Y_PreisTabellenFormel(&tabelle).SetFormel(formel, &error);
}

std::unique_ptr<Y_PreisTabelle> Y_ModulHelper::LoadPreisTabelle(Y_ServiceCallProcessor& service, const X_Id& id,
                                                                Y_Error& error) {
  return LoadTabelle(service, L"id", id, error);
}
std::unique_ptr<Y_PreisTabelle> Y_ModulHelper::LoadPreisTabelle(Y_ServiceCallProcessor& service,
                                                                const X_String& kurzBez, Y_Error& error) {
  return LoadTabelle(service, L"kurzbez", kurzBez, error);
}

Y_AtArtikelPreisBasis Y_AuswertBasisManager::GetCorrespondingPreisBasis(const Y_TechnikAuswertArt& art) {
  return art.IsMatUndZeitenAuswertung() ? Y_AtArtikelPreisBasis::Kalkulation() : Y_AtArtikelPreisBasis::VKPreis();
}
