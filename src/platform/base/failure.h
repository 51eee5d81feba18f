// Where an exception came from, for the log.
#pragma once
#include <string>
#include <typeindex>

namespace solvane {

std::string nameOfType(std::type_index type);  // with its namespaces

// Whoever hands on an exception tells from what function it came. The first word about an exception counts.
void noteFailure(const std::type_info& function);

// Of the exception being handled: "Hall::build" when it came from a function written there, "Hall" from a method that
// was given by its name; "" when nobody has told.
std::string placeOfFailure();

}  // namespace solvane
