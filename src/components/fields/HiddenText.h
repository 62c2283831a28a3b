#pragma once

/// Qt gives screen readers, and every program that passes for one, the text behind the dots of a password
/// field. From now on they get the dots. Call it once, before the first view.
void hidePasswordsFromReaders();
