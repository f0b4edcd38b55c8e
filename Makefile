# make run    builds the library and runs the example host
# make test   builds and runs all tests
# make bench  measures what must be fast
# make fuzz   runs each fuzz target for a minute (FUZZ_SECONDS=3600 for longer)
# make format lays the code out
# make lint   looks for faults with clang-tidy
FUZZ_SECONDS ?= 60

run: packages
	cmake --preset dev >/dev/null
	cmake --build --preset dev --target example
	build/dev/examples/example

test: packages
	cmake --preset dev
	cmake --build --preset dev
	ctest --preset dev

asan: packages
	cmake --preset asan
	cmake --build --preset asan
	ctest --preset asan

bench: packages
	@tools/install-packages libbenchmark-dev
	cmake --preset release >/dev/null
	cmake --build --preset release --target bench
	build/release/bench/bench

# -entropic=0: in a library of this size that schedule leaves a tenth of the time for the runs themselves.
# -detect_leaks=0: libFuzzer runs an input twice and searches all memory whenever a reason stays behind; `make asan`
# looks for leaks. Short traces, and little of the freed memory kept, leave half of the time that a run took.
# -timeout=60: under the sanitizers an order with the most pieces that are allowed, a million, takes 20 seconds.
fuzz: packages
	@tools/install-packages clang-16 libclang-rt-16-dev
	cmake --preset fuzz >/dev/null
	cmake --build --preset fuzz --target fuzz
	for target in build/fuzz/tests/fuzz/fuzz_*; do \
	  name=$${target##*/fuzz_}; found=build/fuzz/found/$$name; mkdir -p $$found; \
	  [ ! -d tests/fuzz/seeds/$$name ] || cp tests/fuzz/seeds/$$name/* $$found; \
	  ASAN_OPTIONS=quarantine_size_mb=8:malloc_context_size=5 \
	  $$target -max_total_time=$(FUZZ_SECONDS) -max_len=262144 -entropic=0 -detect_leaks=0 -timeout=60 \
	    -malloc_limit_mb=1024 -rss_limit_mb=2048 -artifact_prefix=$$found- $$found || exit 1; \
	done

format:
	@tools/install-packages clang-format-19
	git ls-files '*.h' '*.cpp' | xargs -P 8 -n 50 clang-format-19 -i

lint: packages
	@tools/install-packages clang-16 clang-tidy-16
	cmake --preset quick >/dev/null
	cmake --build --preset quick --target pch
	run-clang-tidy-16 -quiet -p build/quick '$(CURDIR)/src/'

packages:
	@tools/install-packages $$(grep -v '^#' packages.txt)

.PHONY: run test asan bench fuzz format lint packages
