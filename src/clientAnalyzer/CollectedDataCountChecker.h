#pragma once

/// Counts the samples in the pool and tells when there are too many.
namespace aulivo::CollectedDataCountChecker {

void setDataCountThreshold(int threshold);  ///< 0 or less: nothing is told

void add(int count = 1);
void subtract(int count = 1);
void subtractAll();

}  // namespace aulivo::CollectedDataCountChecker
