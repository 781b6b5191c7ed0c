#include "content/draw/Models.h"

#include "content/draw/Clay.h"
#include "content/tool/Parallel.h"

namespace content {

namespace {

struct Vector {
  double x = 0, y = 0, z = 0;
  Vector operator+(const Vector& other) const { return {x + other.x, y + other.y, z + other.z}; }
  Vector operator-(const Vector& other) const { return {x - other.x, y - other.y, z - other.z}; }
  Vector operator*(double by) const { return {x * by, y * by, z * by}; }
  double Dot(const Vector& other) const { return x * other.x + y * other.y + z * other.z; }
  double Length() const { return std::sqrt(Dot(*this)); }
  Vector Unit() const { return *this * (1 / Length()); }
};

// The world is seen from above its front corner: a cell is twice as wide as it is high.
constexpr double kHalf = 0.70710678118654752, kSteep = 0.86602540378443865;
constexpr Vector kRight{kHalf, -kHalf, 0}, kUp{-kHalf / 2, -kHalf / 2, kSteep},
    kToEye{kHalf * kSteep, kHalf*kSteep, 0.5};
const Vector kToLamp = (kRight * -0.32 + kUp * 0.62 + kToEye * 0.72).Unit();

constexpr double kRound = 0.035;   // how round the edges are
constexpr double kThatch = 0.11;   // how thick a roof is
constexpr double kShingle = 0.15;  // from one row of a roof to the next

using Solid = Models::Solid;
using Kind = Solid::Kind;

// The larger one, without an edge where they meet.
double SoftMax(double a, double b, double width) {
  const double h = std::max(width - std::abs(a - b), 0.0) / width;
  return std::max(a, b) + h * h * width / 4;
}

// std::hypot guards against overflow, and takes most of the time.
double Long(double x, double y, double z = 0) { return std::sqrt(x * x + y * y + z * z); }

double Outside(double x, double y, double z = 0) {
  return Long(std::max(x, 0.0), std::max(y, 0.0), std::max(z, 0.0));
}

// How far a point is from the surface, or a little less; below 0 inside.
double Distance(const Solid& solid, const Vector& at) {
  const Vector p{at.x - solid.x, at.y - solid.y, at.z - solid.z - solid.height / 2};
  const double w = solid.width / 2, d = solid.depth / 2, h = solid.height / 2;
  const double round = std::min({kRound, w, d, h});
  switch (solid.kind) {
    case Kind::Box: {
      const double x = std::abs(p.x) - w + round, y = std::abs(p.y) - d + round,
                   z = std::abs(p.z) - h + round;
      return Outside(x, y, z) + std::min(std::max({x, y, z}), 0.0) - round;
    }
    case Kind::Post: {  // `depth` is its width at the top
      const double r = Long(p.x, p.y), lean = (solid.width - solid.depth) / 2 / solid.height;
      const double soft = std::min({kRound, h, std::max(d, 0.01)});
      const double side = (r - (w + d) / 2 + lean * p.z) / Long(1, lean) + soft;
      const double end = std::abs(p.z) - h + soft;
      return Outside(side, end) + std::min(std::max(side, end), 0.0) - soft;
    }
    case Kind::Ball: {
      const Vector unit{p.x / w, p.y / d, p.z / h};
      const Vector slope{p.x / (w * w), p.y / (d * d), p.z / (h * h)};
      const double length = unit.Length();
      return length < 1e-6 ? -std::min({w, d, h}) : length * (length - 1) / slope.Length();
    }
    case Kind::Ring: return Long(Long(p.x, p.y) - w + h, p.z) - h;  // as thick as high
    case Kind::Roof:
    case Kind::Gable: {
      const bool isAlongX = w >= d;
      const double across = std::abs(isAlongX ? p.y : p.x), along = std::abs(isAlongX ? p.x : p.y);
      const double half = std::min(w, d), slant = Long(half, solid.height);
      double plane = (across * solid.height + (p.z - h) * half) / slant;
      if (solid.kind == Kind::Roof) {
        const double row = across / kShingle;
        plane = std::abs(plane + kThatch / 2) - kThatch / 2 + 0.022 * (std::ceil(row) - row);
      }
      return SoftMax(SoftMax(plane, along - std::max(w, d), 2 * kRound), -p.z - h, kRound);
    }
    case Kind::Tent: {  // four sides that meet in a point
      const double planeX = (std::abs(p.x) * solid.height + (p.z - h) * w) / Long(w, solid.height);
      const double planeY = (std::abs(p.y) * solid.height + (p.z - h) * d) / Long(d, solid.height);
      return SoftMax(SoftMax(planeX, planeY, 2 * kRound), -p.z - h, kRound);
    }
    case Kind::Arch: {  // a door: flat, with a round top
      const bool isAlongX = w >= d;
      const double across = std::abs(isAlongX ? p.x : p.y), thick = std::abs(isAlongX ? p.y : p.x);
      const double half = std::max(w, d), top = h - half;
      const double flat = p.z > top ? Long(across, p.z - top) - half : std::max(across - half, -p.z - h);
      return SoftMax(flat, thick - std::min(w, d), kRound);
    }
  }
  return 1e9;
}

// With the ball around it, for a quick no.
struct Bounded {
  const Solid* solid;
  Vector middle;
  double reach;
  explicit Bounded(const Solid& from)
      : solid(&from),
        middle{from.x, from.y, from.z + from.height / 2},
        reach(Vector{std::max(from.width, from.kind == Kind::Post ? from.depth : 0) / 2,
                     std::max(from.depth, from.kind == Kind::Post ? from.width : 0) / 2, from.height / 2}
                  .Length()) {}
};
using Near = std::vector<const Bounded*>;

struct Hit {
  double distance = 1e9;
  const Solid* solid = nullptr;
};

Hit Nearest(const Near& solids, const Vector& at) {
  Hit hit;
  for (const Bounded* bounded : solids)
    if (const double distance = Distance(*bounded->solid, at); distance < hit.distance)
      hit = {distance, bounded->solid};
  return hit;
}

class Lamp {
 public:
  explicit Lamp(const std::vector<Bounded>& solids) : fSolids(solids) {}

  // How much of the lamp reaches a point, 0 to 1, with a soft edge.
  double Light(const Vector& at) {
    fNear.clear();
    double end = 0;
    for (const Bounded& bounded : fSolids) {
      const Vector way = bounded.middle - at;
      const double along = way.Dot(kToLamp);
      const double reach = bounded.reach + 0.12 * std::max(along, 0.0);
      if (along < -bounded.reach || (way - kToLamp * along).Length() > reach) continue;
      fNear.push_back(&bounded);
      end = std::max(end, along + reach);
    }
    double light = 1;
    for (double far = 0.03; far < end;) {
      const double distance = Nearest(fNear, at + kToLamp * far).distance;
      light = std::min(light, 0.5 + 0.5 * distance / (0.09 * far + 0.01));
      if (light <= 0) return 0;
      far += std::clamp(std::abs(distance), 0.02, 0.2);
    }
    return light * light * (3 - 2 * light);
  }

  // How open the place is: corners are darker.
  double Openness(const Vector& at, const Vector& normal) {
    fNear.clear();
    for (const Bounded& bounded : fSolids)
      if ((bounded.middle - at).Length() < bounded.reach + 0.5) fNear.push_back(&bounded);
    double closed = 0, weight = 1;
    for (double far : {0.03, 0.08, 0.16, 0.28, 0.42}) {
      const Vector above = at + normal * far;
      const double distance = std::min(Nearest(fNear, above).distance, above.z);  // the ground closes, too
      closed += (far - std::min(distance, far)) / far * weight * 0.3;
      weight *= 0.75;
    }
    return std::clamp(1 - closed, 0.0, 1.0);
  }

 private:
  const std::vector<Bounded>& fSolids;
  Near fNear;
};

Colour Paint(const Solid& solid, const Vector& at) {
  if (solid.stripes == 0) return solid.colour;
  const double x = at.x - solid.x, y = at.y - solid.y;
  if (solid.stripes < 0) {
    const double turn = std::atan2(y, x);
    const double end = 0.6 - 0.2 * std::sin(3 * turn + 0.4) - 0.14 * std::sin(7 * turn + 2);
    return (at.z - solid.z) / solid.height > end ? solid.stripe : solid.colour;
  }
  const bool isRound = solid.kind == Kind::Post || solid.kind == Kind::Ball || solid.kind == Kind::Ring;
  const double part = isRound ? std::atan2(y, x) / (2 * M_PI) + 0.5
                              : (solid.width >= solid.depth ? x / solid.width : y / solid.depth) + 0.5;
  return int(std::floor(part * solid.stripes)) % 2 ? solid.stripe : solid.colour;
}

Vector NormalOf(const Solid& solid, const Vector& at) {
  constexpr double step = 0.004;
  auto slope = [&](const Vector& by) { return Distance(solid, at + by) - Distance(solid, at - by); };
  return Vector{slope({step, 0, 0}), slope({0, step, 0}), slope({0, 0, step})}.Unit();
}

uint32_t Pixel(const Colour& colour) {
  auto channel = [&](float value) {
    return uint32_t(std::lround(std::clamp(value, 0.f, 1.f) * colour.a * 255));
  };
  return uint32_t(std::lround(colour.a * 255)) << 24 | channel(colour.r) << 16 | channel(colour.g) << 8 |
         channel(colour.b);
}

Colour Lit(const Solid& solid, const Vector& at, Lamp& lamp) {
  const Vector normal = NormalOf(solid, at);
  const double open = lamp.Openness(at, normal);
  const double facing = normal.Dot(kToLamp);
  const double direct = facing > 0 ? facing * lamp.Light(at + normal * 0.01) : 0;
  const double around = 0.5 + 0.3 * normal.z + 0.2 * normal.Dot(kRight * -1);
  const double light = open * (0.62 * around + 0.7 * direct);
  const double shine = std::pow(std::max(0.0, normal.Dot((kToLamp + kToEye).Unit())), 24) * 0.22 * direct;
  const double edge = std::pow(1 - std::max(0.0, normal.Dot(kToEye)), 3) * 0.16 * open;
  const Colour paint = Paint(solid, at);
  const Colour body =
      light < 0.72 ? paint.Darker(float((0.72 - light) * 0.72)) : paint.Lighter(float((light - 0.72) * 0.25));
  return body.Lighter(float(std::min(1.0, shine + edge)));
}

struct Sight {
  const Solid* solid = nullptr;  // null: the ground
  Vector at;
};

// What the eye sees through a point, of all that stands on the ground.
Sight Look(const std::vector<Bounded>& solids, const Vector& through) {
  Near near;
  double far = -1e9;  // toward the eye
  for (const Bounded& bounded : solids) {
    const Vector way = bounded.middle - through;
    const double along = way.Dot(kToEye), aside2 = way.Dot(way) - along * along;
    if (aside2 > bounded.reach * bounded.reach) continue;
    near.push_back(&bounded);
    far = std::max(far, along + std::sqrt(bounded.reach * bounded.reach - aside2));
  }
  const double ground = -through.z / kToEye.z;
  for (int step = 0; step < 90 && far > ground; step++) {
    const Vector at = through + kToEye * far;
    const Hit hit = Nearest(near, at);
    if (hit.distance < 0.002) return {hit.solid, at};
    far -= hit.distance;
  }
  return {nullptr, through + kToEye * ground};
}

Model Drawn(const std::vector<Solid>& solids, double pixels) {
  double highest = 0, widest = 1;
  std::vector<Bounded> bounded;
  for (const Solid& solid : solids) {
    bounded.emplace_back(solid);
    highest = std::max(highest, solid.z + solid.height);
    widest = std::max({widest, std::abs(solid.x) + solid.width / 2, std::abs(solid.y) + solid.depth / 2});
  }
  const double reachX = (widest / kHalf + 0.6) * pixels, below = (widest * kHalf + 0.25) * pixels;
  const int width = int(2 * reachX), height = int((highest * kSteep + widest * kHalf + 0.1) * pixels + below);
  Picture alone(width, height), whole(width, height);
  std::vector<std::pair<uint32_t*, uint32_t*>> lines;
  for (int row = 0; row < height; row++) lines.emplace_back(alone.Row(row), whole.Row(row));

  InParallel(size_t(height), [&](size_t row) {
    Lamp lamp(bounded);
    for (int column = 0; column < width; column++) {
      const double right = (column + 0.5 - reachX) / pixels,
                   up = (height - below - double(row) - 0.5) / pixels;
      const Sight sight = Look(bounded, kRight * right + kUp * up);
      if (sight.solid) {
        lines[row].first[column] = lines[row].second[column] = Pixel(Lit(*sight.solid, sight.at, lamp));
        continue;
      }
      // A shadow ends softly, for there may be no ground any more.
      const double beyond = std::max(std::abs(sight.at.x), std::abs(sight.at.y)) / widest;
      const double fade = std::min((1.3 - beyond) / 0.3, 1.0);
      if (fade <= 0) continue;
      const double light = lamp.Openness(sight.at, {0, 0, 1}) * (0.45 + 0.55 * lamp.Light(sight.at));
      lines[row].second[column] = Pixel({0.2f, 0.14f, 0.08f, float(fade * (1 - light) * 0.62)});
    }
  });
  alone.Changed(), whole.Changed();
  const Box box = VisibleBox(whole);
  return {Cut(alone), Cut(whole), reachX - box.x, height - below - box.y, 2 * pixels / kHalf};
}

Kind KindOf(const Row& row) {
  static const std::map<std::string, Kind> kinds = {
      {"box", Kind::Box},   {"post", Kind::Post},   {"ball", Kind::Ball}, {"ring", Kind::Ring},
      {"roof", Kind::Roof}, {"gable", Kind::Gable}, {"tent", Kind::Tent}, {"arch", Kind::Arch}};
  const auto found = kinds.find(row.Text("solid"));
  if (found == kinds.end()) row.Fail("there is no solid '" + row.Text("solid") + "'");
  return found->second;
}

}  // namespace

void Model::Stand(Picture& onto, double scale, double x, double y, double groundWidth) const {
  const double unit = groundWidth / width;
  Place(onto, scale, picture.Copy(),  // cairo keeps notes in a surface
        {x - footX * unit, y - footY * unit, picture.Width() * unit, picture.Height() * unit}, {.shadow = 0});
}

std::vector<Solid> Models::SolidsOf(const std::string& name) const {
  std::vector<Solid> solids;
  for (const Row* row : fTables.FindAll("models", "name", name)) {
    auto length = [&](std::string_view column) { return LeadingReal(row->Text(column)); };
    const std::vector<std::string> paints = Split(row->Text("colour"), '/');
    Solid solid{KindOf(*row),    length("x"),     length("y"),      length("z"),
                length("width"), length("depth"), length("height"), fColour(paints.at(0))};
    if (solid.width <= 0 || solid.depth < 0 || solid.height <= 0)
      row->Fail("a solid has a width, depth and height");
    if (paints.size() > 1) solid.stripe = fColour(paints[1]), solid.stripes = 12;
    if (paints.size() > 2) solid.stripes = paints[2] == "drips" ? -1 : LeadingInt(paints[2]);

    std::vector<std::string> again = row->Words("again");
    if (again.empty()) again = {"1", "0", "0", "0"};
    if (again.size() != 4) row->Fail("'again' wants how many, and a step along x, y and z");
    for (int left = LeadingInt(again[0]); left > 0; left--) {
      solids.push_back(solid);
      solid.x += LeadingReal(again[1]), solid.y += LeadingReal(again[2]), solid.z += LeadingReal(again[3]);
    }
  }
  if (solids.empty()) throw std::invalid_argument("'" + name + "' is not in models.table");
  return solids;
}

const Models::Plan& Models::PlanOf(const std::string& name) const {
  Plan& plan = [&]() -> Plan& {
    std::lock_guard lock(fMutex);
    return fPlans[name];
  }();
  std::call_once(plan.isMade, [&] {
    const Reading reading;
    const std::vector<Solid> solids = SolidsOf(name);
    for (const Solid& solid : solids) {
      const double width = std::max(std::abs(solid.x) + solid.width / 2, std::abs(solid.y) + solid.depth / 2);
      const bool isRound = solid.kind == Kind::Post || solid.kind == Kind::Ball;
      if (solid.z < 0.2 && solid.height > 0.1 && width > plan.foot.width) plan.foot = {width, isRound};
    }
    plan.model = Drawn(solids, fPixels);
    plan.questions = reading.Questions();
  });
  Reading::Note(plan.questions);
  return plan;
}

}  // namespace content
