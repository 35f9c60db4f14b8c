/*
 * Times GetCombine on two fixed boards of nine by nine pieces, one without and one with matches.
 */
#include <benchmark/benchmark.h>

#include "board/matching/Matches.h"
#include "tests/board/BoardDrawing.h"

namespace brisklane {
namespace {

BoardData BoardWithoutMatches() {
    return Draw({"ABCDEFABC", "BCDEFABCD", "DEFABCDEF", "ABCDEFABC", "CDEFABCDE", "EFABCDEFA", "BCDEFABCD", "DEFABCDEF",
                 "FABCDEFAB"});
}

// Contains a run of three A, a two by two square of A, a run of four F and a run of three B.
BoardData BoardWithMatches() {
    return Draw({"AAADEFABC", "BCDEFABCD", "DEFAACDEF", "ABCAAFABC", "CDEFABCDE", "EFFFFDEFA", "BCDEFABCD", "DEFABCDEF",
                 "FABCDEBBB"});
}

void FindMatches(benchmark::State& state, const BoardData& board) {
    for (auto _ : state) benchmark::DoNotOptimize(GetCombine(board));
}
BENCHMARK_CAPTURE(FindMatches, quiet, BoardWithoutMatches());
BENCHMARK_CAPTURE(FindMatches, busy, BoardWithMatches());

}  // namespace
}  // namespace brisklane
