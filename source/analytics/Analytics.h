#pragma once

namespace brisklane {

// Begins everything that reports: the pipeline, the app platform, and what lower rooms have to say. Once, when the
// first scene is there.
void BeginAnalytics();

}  // namespace brisklane
