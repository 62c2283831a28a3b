#pragma once

/// Makes all test programs run in the same language and time zone (UTC), beginning at noon on 1 June 2026,
/// like a `ManualClock`. Restarts the program if its environment is different.
void useTestEnvironment(char** arguments);
