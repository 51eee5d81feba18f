/*
 * Remembers for each thread which function the current exception came from, and shortens that
 * function's type name for the log. Both noteFailure and placeOfFailure work on the exception
 * being handled, so they belong inside a catch block.
 */
#include "platform/base/failure.h"

#include <cstdlib>
#include <exception>
#include <memory>
#include <utility>

#include "platform/base/pattern.h"

#ifdef __GNUG__
#include <cxxabi.h>
#endif

namespace solvane {

namespace {
struct Note {
    std::exception_ptr about;
    std::type_index function = typeid(void);
};
Note& lastNote() {
    thread_local Note note;
    return note;
}
}  // namespace

std::string nameOfType(std::type_index type) {
    std::string name = type.name();
#ifdef __GNUG__
    int status = 0;
    // The demangler allocates with malloc, hence std::free. When it gives null the raw name stays.
    std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(name.c_str(), nullptr, nullptr, &status),
                                                 std::free);
    if (plain) name = plain.get();
#endif
    return name;
}

void noteFailure(const std::type_info& function) {
    // While the note is about the current exception, later callers don't overwrite it.
    if (lastNote().about != std::current_exception()) lastNote() = {std::current_exception(), function};
}

// A function without a name is called "TargetOf<solvane::Hall::build()::{lambda()#1}, int>", and one that calls a
// method "TargetOf<solvane::Callback<int>::Callback<solvane::Hall, …>(…)::{lambda(int)#1}, int>".
std::string placeOfFailure() {
    static const Pattern ofMethod(R"(>::Callback<(?:\w+::|\(anonymous namespace\)::)*(\w+))"),
        inFunction(R"(TargetOf<(?:solvane::|\(anonymous namespace\)::)*([\w:~]+))");
    // Takes the note out, which also lets go of the exception; asking a second time gives "".
    const Note note = std::exchange(lastNote(), {});
    if (!note.about || note.about != std::current_exception()) return "";
    std::string name = nameOfType(note.function);
    // ofMethod has to go first: inFunction matches the names of methods too, but would find
    // "Callback" there.
    for (const Pattern* pattern : {&ofMethod, &inFunction}) {
        for (const Pattern::Match& match : pattern->all(name)) return std::string(match.groups[1]);
    }
    return name;
}

}  // namespace solvane
