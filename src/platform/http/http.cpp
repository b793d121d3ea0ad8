/*
 * Sends one HTTP request with libcurl and waits for the complete answer. Send rewrites the address
 * into a form that curl accepts, sets the options and the method, and lets curl pass the body
 * piece by piece to a Receiver, which stops the transfer when it grows too large. Failures of the
 * transfer come back as an outcome with a text, while a curl handle that can't be made throws
 * bad_alloc. Each call has a handle of its own, so connections and cookies don't outlast it.
 */
#include "platform/http/http.h"

#include <curl/curl.h>
#include <unicode/idna.h>

#include <algorithm>
#include <memory>
#include <mutex>
#include <new>

#include "platform/compression/zlib.h"

namespace platform {
namespace {

constexpr char kProtocols[] = "http,https";

// Changes only the letters A to Z, whatever the locale. Header names are stored and looked up in
// this form.
std::string InSmallLetters(std::string_view name) {
  std::string result(name);
  for (char& c : result) {
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  }
  return result;
}

// Host names in other letters have a coding of their own. The library would read them by the locale
// of the process, and few hosts set one.
std::string WithPlainHost(std::string_view server) {
  // Without an @ the search gives npos, and adding 1 makes it 0. In "user@host:80" the host starts
  // at 5 and ends before the colon.
  const std::size_t start = server.rfind('@') + 1;
  const std::string_view host = server.substr(start, server.find(':', start) - start);
  UErrorCode status = U_ZERO_ERROR;
  const std::unique_ptr<icu::IDNA> coding(
      icu::IDNA::createUTS46Instance(UIDNA_NONTRANSITIONAL_TO_ASCII, status));
  icu::IDNAInfo info;
  std::string plain;
  icu::StringByteSink<std::string> sink(&plain);
  if (coding) coding->nameToASCII_UTF8(host, sink, info, status);
  std::string result(server);
  // A name that can't be coded stays as it was, and the user and port around it are kept in any
  // case.
  if (U_SUCCESS(status) && !info.hasErrors()) result.replace(start, host.size(), plain);
  return result;
}

// Browsers take "http:host/path" as well, and write characters that an address can't hold, such
// as blanks and Chinese, by their bytes.
std::string AddressOf(std::string_view url) {
  const std::size_t scheme = std::min(url.find(':') + 1, url.size());
  std::string result(url.substr(0, scheme));
  url.remove_prefix(scheme);
  url.remove_prefix(std::min(url.find_first_not_of('/'), url.size()));
  const std::size_t path = std::min(url.find_first_of("/?#"), url.size());
  result.append("//").append(WithPlainHost(url.substr(0, path)));
  for (const char c : url.substr(path)) {
    // A percent sign passes unchanged, so what is already coded isn't coded twice. A blank becomes
    // %20, and each byte from 127 up is written the same way.
    if (c > ' ' && c < 127) {
      result += c;
    } else {
      constexpr char kDigits[] = "0123456789ABCDEF";
      const auto byte = static_cast<unsigned char>(c);
      result += {'%', kDigits[byte / 16], kDigits[byte % 16]};
    }
  }
  return result;
}

struct Receiver {
  CURL* curl;
  std::string& body;
  std::size_t limit;
  bool isTooLarge = false;

  // What has come so far bounds what may be unpacked from it.
  bool HasRoomFor(std::size_t count) const {
    curl_off_t received = 0;
    curl_easy_getinfo(curl, CURLINFO_SIZE_DOWNLOAD_T, &received);
    const std::size_t most = std::min(limit, UnpackedLimit(static_cast<std::size_t>(received)));
    return body.size() + count <= most;
  }

  // Curl calls this for each piece of the unpacked body; the unnamed size is always 1. An error
  // makes the whole transfer fail, and isTooLarge tells Send the reason.
  static std::size_t Take(char* bytes, std::size_t, std::size_t count, void* receiver) {
    auto& self = *static_cast<Receiver*>(receiver);
    self.isTooLarge = !self.HasRoomFor(count);
    if (self.isTooLarge) return CURL_WRITEFUNC_ERROR;
    // An exception must not pass through curl, which is C code.
    try {
      self.body.append(bytes, count);
      return count;
    } catch (const std::bad_alloc&) {
      return CURL_WRITEFUNC_ERROR;
    }
  }
};

void SetMethod(CURL* curl, const HttpRequest& request) {
  // The plain options let a redirected POST go on as GET, as browsers do.
  if (request.method == "POST" || request.body) {
    const std::string_view body = request.body.value_or("");
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
    // Curl doesn't copy these bytes, so the request must stay unchanged until the transfer ends.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, body.empty() ? "" : body.data());
  }
  if (request.method == "HEAD") {
    curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
  } else if (request.method != "POST" && (request.method != "GET" || request.body)) {
    // This only replaces the method's name. A GET with a body needs it too, since setting the body
    // has turned the request into a POST.
    curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }
}

// An answer such as 404 also counts as answered, because curl reports success for it.
HttpResponse::Outcome OutcomeOf(CURLcode code) {
  switch (code) {
    case CURLE_OK: return HttpResponse::Outcome::Answered;
    case CURLE_URL_MALFORMAT:
    case CURLE_UNSUPPORTED_PROTOCOL: return HttpResponse::Outcome::BadAddress;
    default: return HttpResponse::Outcome::Failed;
  }
}

}  // namespace

// The name may be in any case. A missing header and one without a value both give an empty view.
std::string_view HttpResponse::Header(std::string_view name) const {
  const auto found = headers.find(InSmallLetters(name));
  return found == headers.end() ? std::string_view() : found->second;
}

HttpResponse Send(const HttpRequest& request) {
  static std::once_flag started;
  std::call_once(started, [] { curl_global_init(CURL_GLOBAL_DEFAULT); });
  const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(),
                                                                 curl_easy_cleanup);
  if (!curl) throw std::bad_alloc();

  // Data goes out as it is: neither announced as a web form nor held back for a permission.
  curl_slist plain{const_cast<char*>("Expect:"), nullptr};
  // A name with nothing after its colon removes the header that curl would add. The list lies on
  // the stack and isn't copied, so it must outlast the transfer.
  curl_slist headers{const_cast<char*>("Content-Type:"), &plain};
  HttpResponse response;
  Receiver receiver{curl.get(), response.body, request.sizeLimit};
  char error[CURL_ERROR_SIZE] = "";
  // The option's argument is variadic and never converted, so numbers must already be long.
  // Strings are copied by curl, and the temporary address may go at once.
  const auto set = [&](CURLoption option, auto value) {
    curl_easy_setopt(curl.get(), option, value);
  };
  set(CURLOPT_URL, AddressOf(request.url).c_str());
  set(CURLOPT_PROTOCOLS_STR, kProtocols);
  set(CURLOPT_REDIR_PROTOCOLS_STR, kProtocols);
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 10L);
  set(CURLOPT_COOKIEFILE, "");  // A redirection may hand a session over.
  set(CURLOPT_ACCEPT_ENCODING, "");
  set(CURLOPT_HTTPHEADER, &headers);
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request.connectLimit.count()));
  set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeLimit.count()));
  set(CURLOPT_WRITEFUNCTION, &Receiver::Take);
  set(CURLOPT_WRITEDATA, &receiver);
  set(CURLOPT_ERRORBUFFER, error);
  SetMethod(curl.get(), request);

  const CURLcode code = curl_easy_perform(curl.get());
  response.outcome = OutcomeOf(code);
  // On failure the body may hold the part that had arrived, while status and headers are not
  // filled in.
  if (code != CURLE_OK) {
    response.error = receiver.isTooLarge ? "The answer is too large"
                     : *error            ? error
                                         : curl_easy_strerror(code);
    return response;
  }
  long status = 0;
  curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
  response.status = static_cast<int>(status);
  // The -1 asks for the last request, so headers of redirections on the way are left out.
  for (curl_header* header = nullptr;
       (header = curl_easy_nextheader(curl.get(), CURLH_HEADER, -1, header));) {
    response.headers.emplace(InSmallLetters(header->name), header->value);
  }
  return response;
}

}  // namespace platform
