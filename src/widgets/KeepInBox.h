// For boxes whose text may hold anything: names of other people, or a platform's own words.
#pragma once

class Label;

/// Writes the text smaller until it fits the height of its box. What is still too long loses its middle: a
/// question ends with what it asks.
void keepInBox(Label& label);
