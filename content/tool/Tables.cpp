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

Tables::Tables(const std::string& folder) {
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(folder))
    if (entry.path().extension() == ".table") files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  for (const auto& file : files) Read(file.string(), file.filename().string());
}

void Tables::Read(const std::string& path, const std::string& name) {
  const Bytes bytes = ReadFile(path);
  Section* section = nullptr;
  int number = 0;
  for (const std::string& line : Split(bytes.Text(), '\n')) {
    const std::string place = name + ":" + std::to_string(++number) + ": ";
    if (line.empty() || line[0] == '#') continue;
    if (line[0] == '[') {
      section = &fSections[line.substr(1, line.find(']') - 1)];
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

const std::vector<Row>& Tables::Rows(std::string_view section) const {
  const auto found = fSections.find(section);
  if (found == fSections.end()) throw Fault("no table has the section [" + std::string(section) + "]");
  return found->second.rows;
}

const Row* Tables::Find(std::string_view section, std::string_view column, std::string_view text) const {
  for (const Row& row : Rows(section))
    if (row.Text(column) == text) return &row;
  return nullptr;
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
