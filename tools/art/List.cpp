/*
 * Turns the text lists and the game's name table into jobs of picture rows. Lines of a list either
 * set state that outlives the call (persons, recipes, clues) or name pictures, whose braces are
 * expanded into one row per result. readNames() then adds pictures that the jobs do not hold yet,
 * built from those stored recipes and clues, so the lists have to be read before the table. Within
 * the lists a person has to stand above the rows that refer to it. Broken list lines end in an
 * exception that carries file and line.
 */
#include "List.h"

#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>

namespace art {

std::string Row::hint(const std::string& key, const std::string& otherwise) const {
    auto found = hints.find(key);
    return found == hints.end() ? otherwise : found->second;
}

double Row::number(const std::string& key, double otherwise) const {
    // A hint written without a value holds "1" and so reads as 1; text that does not start with a
    // number makes std::stod throw.
    return has(key) ? std::stod(hint(key)) : otherwise;
}

Colour Row::colour(const std::string& key, Colour otherwise) const {
    static const std::map<std::string, Colour> names = {
        {"ink", kInk},           {"paper", kPaper},       {"wood", kWood},           {"gold", kGold},
        {"red", kRed},           {"green", kJade},        {"blue", kBlue},           {"purple", kPurple},
        {"silver", kSilver},     {"white", kCream},       {"orange", rgb(0xc9661c)}, {"grey", rgb(0x77726a)},
        {"cyan", rgb(0x3b8c94)}, {"pink", rgb(0xc25a7c)}, {"brown", kWoodLight},     {"yellow", rgb(0xe8c23a)},
        {"black", rgb(0x1c1613)}};
    std::string value = hint(key);
    // An empty value counts as no hint. Otherwise the names go first, and what is not among them
    // is read as hexadecimal, so "c9661c" gives the same colour as "orange".
    if (value.empty()) return otherwise;
    if (auto found = names.find(value); found != names.end()) return found->second;
    return rgb(static_cast<unsigned>(std::stoul(value, nullptr, 16)));
}

namespace {

/// Hints shared by all pictures of one person.
std::map<std::string, std::map<std::string, std::string>> persons;

/// How pictures of a kind that the tables name are drawn: "for KIND FOLDER PAINTER SIZE LABEL HINTS".
struct Recipe {
    std::string folder, line;
};
std::map<std::string, Recipe> recipes;

/// "given TEXT HINTS": hints for all pictures whose label holds the text or that have it as a hint; the first that fits
/// decides.
std::vector<std::pair<std::string, std::string>> clues;

void readHints(std::istream& in, std::map<std::string, std::string>& hints) {
    for (std::string word; in >> word;) {
        // Splits at the first '=', so a value may hold further ones. A key that comes twice keeps
        // its last value, which also lets a later line add to or change a map filled before.
        std::size_t equals = word.find('=');
        hints[word.substr(0, equals)] = equals == std::string::npos ? "1" : word.substr(equals + 1);
    }
}

/// "a{x,y}" gives x and y; "{01..12}" counts with leading zeros.
std::vector<std::string> choices(const std::string& inner) {
    std::vector<std::string> out;
    if (std::size_t dots = inner.find(".."); dots != std::string::npos) {
        std::string first = inner.substr(0, dots);
        // Counting keeps the width of the first number: "08..10" gives "08", "09", "10", while
        // "8..10" gives "8", "9", "10". An end below the start gives no choices, and then the line
        // makes no pictures.
        for (int i = std::stoi(first), end = std::stoi(inner.substr(dots + 2)); i <= end; ++i) {
            std::string n = std::to_string(i);
            out.push_back(n.size() < first.size() ? std::string(first.size() - n.size(), '0') + n : n);
        }
        return out;
    }
    std::size_t from = 0, comma;
    while ((comma = inner.find(',', from)) != std::string::npos) {
        out.push_back(inner.substr(from, comma - from));
        from = comma + 1;
    }
    out.push_back(inner.substr(from));
    return out;
}

/// Expands the braces of a name and puts the chosen texts in for $1, $2 and so on in the rest of the line.
void expand(const std::string& name, const std::string& rest, int group,
            std::vector<std::pair<std::string, std::string>>& out) {
    std::size_t open = name.find('{'), close = name.find('}');
    if (open == std::string::npos || close == std::string::npos) {
        out.emplace_back(name, rest);
        return;
    }
    // The leftmost braces are resolved first and belong to $1, the next to $2. The last group runs
    // fastest: "a{x,y}_{1,2}" gives ax_1, ax_2, ay_1, ay_2, and this order later becomes the index
    // in the series.
    for (const std::string& choice : choices(name.substr(open + 1, close - open - 1))) {
        std::string line = rest, mark = "$" + std::to_string(group);
        for (std::size_t at; (at = line.find(mark)) != std::string::npos;) line.replace(at, mark.size(), choice);
        expand(name.substr(0, open) + choice + name.substr(close + 1), line, group + 1, out);
    }
}

Row readRow(const std::string& name, const std::string& rest) {
    Row row;
    row.name = name;
    for (char& c : row.name)
        if (c == '~') c = ' ';
    if (row.name.find('.') == std::string::npos) row.name += ".png";
    row.source = name + " " + rest;
    std::istringstream in(rest);
    std::string size;
    in >> row.kind >> size >> row.label;
    std::size_t x = size.find('x');
    if (x == std::string::npos) throw std::runtime_error("no size in: " + row.source);
    row.width = std::stoi(size.substr(0, x));
    row.height = std::stoi(size.substr(x + 1));
    if (row.label == "-") row.label.clear();
    readHints(in, row.hints);
    if (row.has("person")) {
        auto found = persons.find(row.hint("person"));
        if (found == persons.end()) throw std::runtime_error("no such person: " + row.hint("person"));
        // emplace() leaves existing keys alone, so what the row says itself beats what its person
        // says. The person's hints also go into the source, so that a change to the person shows
        // as a change of this row.
        for (const auto& [key, value] : found->second) {
            if (key == "name" && row.label == "name") row.label = value;
            row.hints.emplace(key, value);
            row.source += ' ' + key + '=' + value;
        }
    }
    return row;
}

}  // namespace

void readList(const std::string& file, std::vector<Job>& jobs) {
    std::ifstream in(file);
    std::string line, folder, sheet;
    for (int number = 1; std::getline(in, line); ++number) try {
            if (line.empty() || line[0] == '#') continue;
            std::istringstream words(line);
            std::string name, rest;
            words >> name;
            std::getline(words, rest);
            if (name == "folder" || name == "sheet" || name == "end") {
                std::istringstream(rest) >> (name == "folder" ? folder : sheet);
                if (name == "end" || name == "folder") sheet.clear();
                // Rows after "sheet" join the job pushed here, since no other job is added until
                // "end", "folder" or the next "sheet"; a new folder closes an open sheet.
                if (name == "sheet") jobs.push_back({folder, sheet, {}});
                continue;
            }
            if (name == "person") {
                std::istringstream hints(rest);
                hints >> name;
                readHints(hints, persons[name]);
                continue;
            }
            if (name == "for") {
                std::istringstream words(rest);
                std::string kind, to;
                words >> kind >> to;
                std::getline(words, rest);
                recipes[kind] = {to, rest};
                continue;
            }
            if (name == "given") {
                std::istringstream words(rest);
                std::string text;
                words >> text;
                std::getline(words, rest);
                clues.emplace_back(text, rest);
                continue;
            }
            std::vector<std::pair<std::string, std::string>> lines;
            expand(name, rest, 1, lines);
            for (std::size_t i = 0; i < lines.size(); ++i) {
                Row row = readRow(lines[i].first, lines[i].second);
                // Place in the expanded line, counted from 0: "run_{1..4}" gives the indices 0 to
                // 3 with a count of 4.
                row.index = static_cast<int>(i);
                row.count = static_cast<int>(lines.size());
                if (sheet.empty()) jobs.push_back({folder, "", {}});
                jobs.back().rows.push_back(std::move(row));
            }
        } catch (const std::exception& e) {
            throw std::runtime_error(file + ":" + std::to_string(number) + ": " + e.what());
        }
}

void readNames(const std::string& file, std::vector<Job>& jobs) {
    std::set<std::string> known;
    std::map<std::string, std::size_t> sheets;
    for (std::size_t i = 0; i < jobs.size(); ++i) {
        // Positions and not pointers, because jobs grows below and may move its elements.
        if (!jobs[i].sheet.empty()) sheets[jobs[i].sheet] = i;
        for (const Row& row : jobs[i].rows) known.insert(row.name);
    }

    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
        std::istringstream fields(line);
        std::string name, kind, label, hint;
        std::getline(fields, name, '\t');
        std::getline(fields, kind, '\t');
        std::getline(fields, label, '\t');
        if (name.size() < 4 || name.compare(name.size() - 4, 4, ".png") != 0 || known.count(name)) continue;
        std::map<std::string, std::string> given;
        while (std::getline(fields, hint, '\t')) {
            std::istringstream one(hint);
            readHints(one, given);
        }
        // The recipe for the kind with this pose, written "KIND:POSE", goes before that for the
        // kind alone, and "*" catches the rest.
        auto recipe = recipes.find(given.count("pose") ? kind + ":" + given["pose"] : kind);
        if (recipe == recipes.end()) recipe = recipes.find(kind);
        if (recipe == recipes.end()) recipe = recipes.find("*");
        if (recipe == recipes.end()) throw std::runtime_error(file + ": no \"for " + kind + "\" in the lists: " + line);

        // The nearest source of a hint wins: recipe, person, clue, table.
        Row row = readRow(name, recipe->second.line);
        if (row.label == "name") row.label = label;
        // Rows without a person take their label as one, which seeds the lots for their looks.
        // readRow() is done by then, so an unknown name does not throw here.
        row.hints.emplace("person", label);
        for (const auto& [id, hints] : persons)
            if (hints.count("name") && hints.at("name") == label) row.hints.insert(hints.begin(), hints.end());
        for (const auto& [text, hints] : clues) {
            // A clue with '=' asks for an exact hint in the table line, one without it for a piece
            // of the label.
            std::size_t equals = text.find('=');
            bool fits = equals == std::string::npos ? label.find(text) != std::string::npos
                                                    : given.count(text.substr(0, equals)) &&
                                                          given[text.substr(0, equals)] == text.substr(equals + 1);
            std::istringstream more(hints);
            std::map<std::string, std::string> found;
            if (fits) readHints(more, found);
            row.hints.insert(found.begin(), found.end());
        }
        row.hints.insert(given.begin(), given.end());
        if (row.has("step")) {
            std::string step = row.hint("step");
            // "2/5" gives index 1 and count 5, since std::stoi stops at the slash. Without a slash
            // npos + 1 wraps to 0, so "3" gives index 2 and count 3.
            row.index = std::stoi(step) - 1;
            row.count = std::stoi(step.substr(step.find('/') + 1));
        }
        row.source = line + recipe->second.line;
        for (const auto& [key, value] : row.hints) row.source += ' ' + key + '=' + value;

        std::string sheet = row.hint("sheet");
        if (sheet.empty()) {
            jobs.push_back({recipe->second.folder, "", {row}});
            continue;
        }
        sheet = sheet.substr(0, sheet.rfind('.'));
        // If the sheet is new, the position stored is that of the job pushed on the next line;
        // otherwise the row joins the job already there, whether a list or an earlier table line
        // opened it.
        auto [at, fresh] = sheets.emplace(sheet, jobs.size());
        if (fresh) jobs.push_back({recipe->second.folder, sheet, {}});
        jobs[at->second].rows.push_back(row);
    }
}

}  // namespace art
