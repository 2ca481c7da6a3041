/*
 * Runs the benchmarks that the filter picks and returns 0 if it matched any, or 2 for an unknown
 * argument, an empty filter or no match.
 */
#include <benchmark/benchmark.h>

#include <cstdio>

#include "support/DataFolder.h"

int main(int p_count, char** p_arguments) {
    benchmark::Initialize(&p_count, p_arguments);
    if (benchmark::ReportUnrecognizedArguments(p_count, p_arguments)) return 2;
    if (benchmark::GetBenchmarkFilter().empty()) {
        std::fputs(
            "Benchmarks leave process-wide state behind, so run one family at a time: --benchmark_filter=FrameSteps\n"
            "tools/benchmarks runs them all, and --benchmark_filter=. --benchmark_list_tests names them.\n",
            stderr);
        return 2;
    }
    // Has to outlive the benchmarks, so it is a named local.
    const DataFolder folder;
    return benchmark::RunSpecifiedBenchmarks() > 0 ? 0 : 2;
}
