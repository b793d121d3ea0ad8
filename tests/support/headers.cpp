// Carries the headers that all test programs share.
