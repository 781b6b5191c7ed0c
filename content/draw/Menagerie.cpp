#include "content/draw/Menagerie.h"

#include "content/draw/Eyes.h"
#include "content/draw/Motion.h"

namespace content {

namespace {

Motion Moving(int view, int frame) {
  const double turn = 2 * M_PI;
  Motion motion;
  motion.isMirrored = view == 2 || view == 10 || view == 21 || view == 22;
  auto stand = [&](double phase) {
    motion.squash = 0.012 * (1 - std::cos(turn * phase));
    motion.nod = 0.008 * std::sin(turn * phase);
    motion.tail = 0.03 * std::sin(turn * phase);
  };
  auto walk = [&](double phase, double stride) {
    motion.stride = stride, motion.phase = phase;
    motion.rise = 0.024 * std::abs(std::sin(turn * phase));
    motion.nod = 0.014 * std::cos(2 * turn * phase);
    motion.tail = 0.035 * std::sin(turn * phase);
    motion.tilt = 1.2 * std::sin(turn * phase);
  };
  constexpr double lids[] = {0, 0.5, 1};
  switch (view) {
    case 1:
    case 8:
      motion.closed = lids[frame];
      motion.squash = 0.01 * frame;
      break;
    case 2: walk(frame / 6.0, 0.075); break;
    case 21: frame < 5 ? stand(frame / 4.0) : walk((frame - 5) / 5.0, 0.075); break;
    case 22: frame < 2 ? stand(frame * 0.5) : walk((frame - 2) / 3.0, 0.075); break;
    case 10: {
      const double phase = frame / 6.0;
      motion.stride = 0.12, motion.phase = phase, motion.isGallop = true;
      motion.rise = 0.07 * std::max(0.0, std::sin(turn * phase));
      motion.tilt = 5 * std::cos(turn * phase);
      motion.squash = -0.03 * std::sin(turn * phase);
      motion.nod = 0.02 * std::cos(turn * phase);
      motion.tail = 0.06 * std::sin(turn * phase);
      break;
    }
    // The poses of the photo studio.
    case 15:
      motion.tilt = 12;
      motion.tail = 0.05;
      break;
    case 16:
      motion.tilt = -10;
      motion.nod = 0.03;
      break;
    case 17:
      motion.rise = 0.14;
      motion.isGallop = true;
      motion.stride = 0.14;
      motion.phase = 0.25;
      break;
    case 18:
      motion.closed = 1;
      motion.squash = 0.08;
      motion.nod = 0.05;
      break;
    case 19: motion.tilt = 172; break;
  }
  return motion;
}

}  // namespace

const std::vector<Menagerie::View> Menagerie::kViews = {
    {1, 3, true, "idle", "3", ""},       {2, 6, false, "walking", "23", ""},
    {8, 3, false, "panel", "234", ""},   {9, 1, false, "icon", "1234", "3"},
    {10, 6, false, "running", "3", "3"}, {14, 1, false, "pose", "3", "3"},
    {15, 1, false, "pose", "3", "3"},    {16, 1, false, "pose", "3", "3"},
    {17, 1, false, "pose", "3", "3"},    {18, 1, false, "pose", "3", "3"},
    {19, 1, false, "pose", "3", "3"},    {20, 1, false, "face", "1", "1"},
    {21, 10, true, "world", "2", ""},    {22, 5, true, "world", "", "2"}};

const Menagerie::View* Menagerie::Find(int number) {
  const auto found =
      std::find_if(kViews.begin(), kViews.end(), [&](const View& view) { return view.number == number; });
  return found == kViews.end() ? nullptr : &*found;
}

Picture Menagerie::Blinking(const std::string& animal, double closed) const {
  const Row* row = fTables.Find("animals", "picture", animal);
  if (!row) throw std::invalid_argument("'" + animal + "' is not in animals.table");
  Picture picture = fPainter.Thing(animal);
  if (closed > 0)
    for (const Eye& eye : EyesOf(*row)) Close(picture, eye, closed);
  return picture;
}

// A flower behind the ear, later a crown.
void Menagerie::Dress(Picture& onto, const std::string& animal, Look look) const {
  if (look == Look::Young) return;
  const Row& row = *fTables.Find("animals", "picture", animal);
  const Eye eye = EyesOf(row).back();
  double x = eye.x + 10, y = 0;
  if (row.Has("hat")) {
    const std::vector<std::string> at = row.Words("hat");
    x = LeadingReal(at.at(0)), y = LeadingReal(at.at(1));
  } else {
    while (y < eye.y && onto.Row(int(y) + kRoom)[int(x) + kRoom] >> 24 < 128) y++;
  }
  const double size = look == Look::Proud ? 62 : 46;
  const double foot = std::min(y + size * (look == Look::Proud ? 0.18 : 0.4), eye.y - eye.height / 2 - 3);
  Place(onto, 1, fPainter.Thing(look == Look::Proud ? "1f451" : "1f33c"),
        {kRoom + x - size / 2, kRoom + foot - size, size, size},
        {.shadow = 2, .turned = look == Look::Proud ? -8.0 : 0.0});
}

// The head on a round badge.
Picture Menagerie::Face(const std::string& animal, int size) const {
  const Row& row = *fTables.Find("animals", "picture", animal);
  const std::vector<std::string> at = row.Words("face");
  if (at.size() != 3) row.Fail("a face has a middle x, y and a reach");
  const double x = LeadingReal(at[0]), y = LeadingReal(at[1]), reach = 50;  // of the badge
  const double scale = size / (2 * reach), zoom = (reach - 9) / LeadingReal(at[2]);
  const Picture head = fPainter.Thing(animal);
  Picture face(size, size);
  Clay badge = fPainter.Material("cream");
  badge.rim = fPainter.Material("orange").fill;
  badge.rimWidth = 5, badge.soft = 6, badge.light = -0.25, badge.shadow = 2;
  Mould(face, scale, shape::Disc(reach, reach - 1.5, reach - 4), badge);
  cairo_t* cairo = cairo_create(face.Surface());
  cairo_scale(cairo, scale, scale);
  cairo_arc(cairo, reach, reach - 1.5, reach - 9, 0, 2 * M_PI);
  cairo_clip(cairo);
  cairo_translate(cairo, reach, reach - 1.5);
  cairo_scale(cairo, zoom, zoom);
  cairo_set_source_surface(cairo, head.Surface(), -x, -y);
  cairo_pattern_set_filter(cairo_get_source(cairo), CAIRO_FILTER_BEST);
  cairo_paint(cairo);
  cairo_destroy(cairo);
  return face;
}

Picture Menagerie::Frame(const std::string& animal, const View& view, int frame, Look look, int size) const {
  if (view.number == 20) return Face(animal, size);
  const Motion motion = Moving(view.number, frame);
  const Picture still = Blinking(animal, motion.closed);
  Picture dressed(still.Width() + 2 * kRoom, still.Height() + 2 * kRoom);
  Place(dressed, 1, still, {kRoom, kRoom, double(still.Width()), double(still.Height())}, {.shadow = 0});
  Dress(dressed, animal, look);
  Picture result(size, size);
  constexpr double growth[] = {0.8, 0.9, 1};
  const bool isPortrait = view.number == 8 || view.number == 9;
  const Box seen = VisibleBox(dressed);  // with its hat
  const double length = std::max(still.Width(), still.Height());
  const double edge = size * (isPortrait ? 0.03 : 0.105);  // with room for the shadow
  double unit = size / length * (isPortrait ? 0.9 : 0.82 * growth[int(look)]);
  unit = std::min({unit, (size - 2 * edge) / seen.h, (size - 2 * edge) / seen.w});
  const double feet = isPortrait ? (size + seen.h * unit) / 2 : size - edge;
  const double width = dressed.Width() * unit, height = dressed.Height() * unit;
  const double y = feet - seen.Bottom() * unit - motion.rise * length * unit;
  if (!isPortrait)
    Touch(result, 1, size / 2.0, feet - size * 0.02, still.Width() * unit * (0.95 - 2 * motion.rise));
  Place(result, 1, Bent(dressed, motion), {size / 2.0 - width / 2, y, width, height},
        {.shadow = size / 110.0,
         .isMirrored = motion.isMirrored,
         .turned = motion.isMirrored ? -motion.tilt : motion.tilt});
  return result;
}

}  // namespace content
