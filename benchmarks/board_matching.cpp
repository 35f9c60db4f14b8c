#include <benchmark/benchmark.h>

#include "board/matching/Matches.h"
#include "tests/board/BoardDrawing.h"

namespace brisklane {
namespace {

BoardData QuietBoard() {
    return Draw({"ABCDEFABC", "BCDEFABCD", "DEFABCDEF", "ABCDEFABC", "CDEFABCDE", "EFABCDEFA", "BCDEFABCD", "DEFABCDEF",
                 "FABCDEFAB"});
}

BoardData BusyBoard() {
    return Draw({"AAADEFABC", "BCDEFABCD", "DEFAACDEF", "ABCAAFABC", "CDEFABCDE", "EFFFFDEFA", "BCDEFABCD", "DEFABCDEF",
                 "FABCDEBBB"});
}

void FindMatches(benchmark::State& state, const BoardData& board) {
    for (auto _ : state) benchmark::DoNotOptimize(GetCombine(board));
}
BENCHMARK_CAPTURE(FindMatches, quiet, QuietBoard());
BENCHMARK_CAPTURE(FindMatches, busy, BusyBoard());

}  // namespace
}  // namespace brisklane
