#include "content/tool/Tables.h"

#include <filesystem>

#include "content/tool/Files.h"

namespace content {

std::vector<std::string> Split(std::string_view text, char at) {
  std::vector<std::string> parts;
  for (size_t from = 0; from <= text.size();) {
    const size_t to = std::min(text.find(at, from), text.size());
    parts.emplace_back(Trimmed(text.substr(from, to - from)));
    from = to + 1;
  }
  return parts;
}

const std::string& Row::Text(std::string_view column) const {
  const auto at = std::find(fColumns->begin(), fColumns->end(), column);
  if (at == fColumns->end()) Fail("there is no column '" + std::string(column) + "'");
  return fCells[size_t(at - fColumns->begin())];
}

bool Row::HasColumn(std::string_view column) const {
  return std::find(fColumns->begin(), fColumns->end(), column) != fColumns->end();
}

int Row::Number(std::string_view column) const {
  const std::string& text = Text(column);
  if (text.empty()) return 0;
  const std::optional<double> value = WholeReal(text);
  if (!value || *value != std::floor(*value) || std::abs(*value) > INT32_MAX)
    Fail("'" + text + "' in column '" + std::string(column) + "' is no whole number");
  return int(*value);
}

std::vector<std::string> Row::Words(std::string_view column) const {
  std::vector<std::string> words = Split(Text(column), ' ');
  std::erase(words, "");
  return words;
}

std::vector<std::string> Row::Parts(std::string_view column) const {
  std::vector<std::string> parts = Split(Text(column), ',');
  std::erase(parts, "");
  return parts;
}

int Row::Id(std::string_view column, std::string_view section) const {
  return Has(column) ? IdOf(Text(column), section) : 0;
}

int Row::FindId(std::string_view name, std::string_view section) const {
  const Row* row = fTables->Find(section, "name", name);
  return row ? row->Number("id") : 0;
}

int Row::IdOf(std::string_view name, std::string_view section) const {
  const int id = FindId(name, section);
  if (!id) Fail("'" + std::string(name) + "' is not among the " + std::string(section));
  return id;
}

std::string Row::Whole() const {
  std::string whole;
  for (size_t i = 0; i < fCells.size(); i++) whole += (*fColumns)[i] + "=" + fCells[i] + "|";
  return whole;
}

Tables::Tables(const std::string& folder, const std::string& edition) {
  ReadFolder(folder, fSections);
  if (edition.empty()) return;
  Sections own;
  ReadFolder(edition, own);
  Lay(std::move(own));
}

void Tables::ReadFolder(const std::string& folder, Sections& sections) const {
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(folder))
    if (entry.path().extension() == ".table") files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  for (const auto& file : files) Read(file.string(), file.filename().string(), sections);
}

void Tables::Read(const std::string& path, const std::string& name, Sections& sections) const {
  const Bytes bytes = ReadFile(path);
  Section* section = nullptr;
  int number = 0;
  for (const std::string& line : Split(bytes.Text(), '\n')) {
    const std::string place = name + ":" + std::to_string(++number) + ": ";
    if (line.empty() || line[0] == '#') continue;
    if (line[0] == '[') {
      section = &sections[line.substr(1, line.find(']') - 1)];
      if (!section->columns.empty()) throw Fault(place + "this section stands here a second time");
      continue;
    }
    if (!section) throw Fault(place + "a row before the first [section]");
    std::vector<std::string> cells = Split(line, '|');
    if (section->columns.empty()) {
      section->columns = std::move(cells);
      continue;
    }
    if (cells.size() != section->columns.size())
      throw Fault(place + std::to_string(cells.size()) + " cells, but " +
                  std::to_string(section->columns.size()) + " columns");
    section->rows.emplace_back(this, &section->columns, name, number, std::move(cells));
  }
}

void Tables::Lay(Sections&& edition) {
  if (const auto without = edition.find("without"); without != edition.end()) {
    for (const Row& row : without->second.rows) {
      std::string name = row.Text("row");
      const bool isBeginning = name.ends_with('*');
      if (isBeginning) name.pop_back();
      if (!std::erase_if(fSections[row.Text("section")].rows, [&](const Row& other) {
            return isBeginning ? other.Key().starts_with(name) : other.Key() == name;
          }))
        row.Fail("there is no such row");
    }
    edition.erase(without);
  }
  for (auto& [name, own] : edition) {
    Section& shared = fSections[name];
    if (shared.columns.empty()) shared.columns = own.columns;
    const size_t count = shared.rows.size();  // an edition's rows replace shared ones, not each other
    for (Row& row : own.rows) {
      const auto end = shared.rows.begin() + ptrdiff_t(count);
      auto below =
          std::find_if(shared.rows.begin(), end, [&](const Row& other) { return other.Key() == row.Key(); });
      if (below == end || row.Key().empty()) {
        std::vector<std::string> cells(shared.columns.size());
        shared.rows.push_back(row);
        below = shared.rows.end() - 1;
        below->fColumns = &shared.columns, below->fCells = std::move(cells);
      }
      below->fPlace = row.fPlace;
      for (size_t i = 0; i < own.columns.size(); i++) {
        const auto column = std::find(shared.columns.begin(), shared.columns.end(), own.columns[i]);
        if (column == shared.columns.end())
          row.Fail("the shared table has no column '" + own.columns[i] + "'");
        below->fCells[size_t(column - shared.columns.begin())] = row.fCells[i];
      }
    }
  }
}

const std::vector<Row>& Tables::Rows(std::string_view section) const {
  const auto found = fSections.find(section);
  if (found == fSections.end()) throw Fault("no table has the section [" + std::string(section) + "]");
  Reading::Note(std::string(section));
  return found->second.rows;
}

const Row* Tables::Find(std::string_view section, std::string_view column, std::string_view text) const {
  const auto found = fSections.find(section);
  if (found == fSections.end()) throw Fault("no table has the section [" + std::string(section) + "]");
  Reading::Note(std::string(section) + "|" + std::string(column) + "|" + std::string(text));
  for (const Row& row : found->second.rows)
    if (row.Text(column) == text) return &row;
  return nullptr;
}

std::vector<const Row*> Tables::FindAll(std::string_view section, std::string_view column,
                                        std::string_view text) const {
  std::vector<const Row*> rows;
  const Row* row = Find(section, column, text);
  const Row* end =
      row ? fSections.find(section)->second.rows.data() + fSections.find(section)->second.rows.size() : row;
  if (row) do
      rows.push_back(row++);
    while (row != end && !row->Has(column));
  return rows;
}

const std::string& Tables::Answer(const std::string& question) const {
  std::lock_guard lock(fMutex);
  const auto [answer, isNew] = fAnswers.try_emplace(question);
  if (isNew) answer->second = AnswerAnew(question);
  return answer->second;
}

// All rows of a section, or the one that was looked for and those below that go on with it.
std::string Tables::AnswerAnew(const std::string& question) const {
  const std::vector<std::string> words = Split(question, '|');
  const auto section = fSections.find(words[0]);
  if (section == fSections.end()) return "";
  std::string answer;
  bool isIt = words.size() == 1;
  for (const Row& row : section->second.rows) {
    if (words.size() > 1 && row.HasColumn(words[1]) && row.Has(words[1]))
      isIt = row.Text(words[1]) == words[2];
    if (isIt) answer += row.Whole();
  }
  return answer;
}

thread_local Reading* Reading::fCurrent = nullptr;

void Reading::Note(std::string question) {
  if (!fCurrent) return;
  std::lock_guard lock(fCurrent->fMutex);
  fCurrent->fQuestions.insert(std::move(question));
}

void Reading::Note(const std::set<std::string>& questions) {
  if (!fCurrent) return;
  std::lock_guard lock(fCurrent->fMutex);
  fCurrent->fQuestions.insert(questions.begin(), questions.end());
}

void ForEachRow(const Tables& tables, std::string_view section, std::vector<std::string>& faults,
                const std::function<void(const Row&)>& step) {
  for (const Row& row : tables.Rows(section)) {
    try {
      step(row);
    } catch (const std::exception& error) {
      const bool saysWhere = dynamic_cast<const Fault*>(&error);
      faults.push_back(saysWhere ? error.what() : row.Place() + ": " + error.what());
    }
  }
}

void ForEachRow(const Tables& tables, std::string_view section, const std::function<void(const Row&)>& step) {
  std::vector<std::string> faults;
  ForEachRow(tables, section, faults, step);
  if (!faults.empty()) throw std::runtime_error(Joined(faults));
}

std::string Joined(const std::vector<std::string>& lines) {
  std::string text;
  for (const std::string& line : lines) text += (text.empty() ? "" : "\n") + line;
  return text;
}

}  // namespace content
