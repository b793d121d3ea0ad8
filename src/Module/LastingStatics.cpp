#include <cstdint>

// A server may end while some of its threads still make reports, so what is static isn't destroyed
// then. The engine is never unloaded, and the system takes the memory back.
extern "C" [[gnu::visibility("hidden")]] int __cxa_atexit(void (*)(void*), void*, void*) {
  return 0;
}

// OpenSSL has to last as long, since those threads may be loading data or pictures through it.
extern "C" [[gnu::weak]] int OPENSSL_init_crypto(std::uint64_t options, const void* settings);

[[gnu::constructor]] static void LetOpenSslLast() {
  constexpr std::uint64_t kNoCleaningAtExit = 0x80000;
  if (OPENSSL_init_crypto) OPENSSL_init_crypto(kNoCleaningAtExit, nullptr);
}
