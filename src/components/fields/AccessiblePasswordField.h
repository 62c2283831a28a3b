#pragma once

/// Stops Qt from giving the text of password fields to screen readers, and to every program that pretends to
/// be one. They get the dots instead.
void hidePasswordsFromScreenReaders();
