using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The organs of the real body lie where an examination expects them, in both sexes.</summary>
[Collection(Folders.Collection)]
public sealed class OrganTests
{
    private const string Liver = "Liver, functional surgical (Couinaud) segments", Uterus = "Uterus (womb)";

    public enum Way
    {
        Above,
        InFront,
        Left,
    }

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void No_two_organs_lie_in_one_place_and_nothing_falls_apart(Sex sex)
    {
        LivingBody body = RealBodies.Of(sex);

        Breach[] breaches = [.. new OrganRules(body, new OrganExceptions(BodySources.Folder, body.Tables.Scene)).All()];

        Assert.True(breaches.Length == 0, string.Join<Breach>('\n', breaches));
    }

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void Shown_alone_everything_has_the_holes_of_life_and_no_torn_edge(Sex sex)
    {
        Breach[] breaches = new FormRules(RealBodies.Of(sex), BodySources.Folder).All();

        Assert.True(breaches.Length == 0, string.Join<Breach>('\n', breaches));
    }

    [Theory]
    [InlineData("Temporalis, L", Way.Left, "Lateral rectus, L")]
    [InlineData("Sternothyroid", Way.InFront, "Thyroid gland")]
    [InlineData("Cricoid cartilage", Way.InFront, "Laryngopharynx* (see also: digestive system)")]
    [InlineData("Lung, R", Way.Above, "Diaphragm")]
    [InlineData("Lung, L", Way.Above, "Diaphragm")]
    [InlineData("Heart, back (diaphragmatic surface)", Way.Above, "Central tendon of diaphragm")]
    [InlineData("Central tendon of diaphragm", Way.Above, Liver)]
    [InlineData("Lung, L", Way.Above, "Spleen")]
    [InlineData("Aortic arch", Way.Above, "Main bronchus, L")]
    [InlineData("Left atrium", Way.InFront, "Esophagus (oesophagus)")]
    [InlineData("Trachea (windpipe)", Way.InFront, "Esophagus (oesophagus)")]
    [InlineData("Pulmonary valve", Way.InFront, "Aortic valve")]
    [InlineData("Stomach", Way.InFront, "Omental bursa")]
    [InlineData("Omental bursa", Way.InFront, "Body of pancreas")]
    [InlineData("Superior part of duodenum", Way.InFront, "Bile duct")]
    [InlineData("Head of pancreas", Way.Left, "Descending part of duodenum")]
    [InlineData("Adrenal gland (suprarenal gland)", Way.Above, "Kidney")]
    [InlineData("Urinary bladder", Way.InFront, "Rectum")]
    [InlineData("Precentral gyrus (primary motor cortex), L", Way.InFront, "Postcentral gyrus (primary somatosensory cortex), L")]
    [InlineData("Insula, L", Way.Left, "Putamen, L")]
    [InlineData("Globus pallidus, L", Way.Left, "Thalamus, L")]
    [InlineData("Vestibular fold", Way.Above, "Vocal fold")]
    [InlineData("Mandible (lower jaw)", Way.InFront, "Tympanic membrane (eardrum)")]
    [InlineData("Vitreous body", Way.Above, "Maxillary sinus")]
    [InlineData("Urinary bladder", Way.Above, "Prostate", Sex.Male)]
    [InlineData("Urinary bladder", Way.InFront, "Seminal vesicle", Sex.Male)]
    [InlineData(Uterus, Way.Above, "Urinary bladder", Sex.Female)]
    [InlineData("Urethra", Way.InFront, "Vagina", Sex.Female)]
    [InlineData("Vagina", Way.InFront, "Rectum", Sex.Female)]
    public void Where_one_hides_the_other_it_lies_on_the_right_side(string one, Way way, string other, Sex sex = Sex.Both)
    {
        Vector3 axis = way switch { Way.Above => Vector3.UnitY, Way.InFront => Vector3.UnitZ, _ => Vector3.UnitX };
        foreach (LivingBody body in Bodies(sex))
        {
            Dictionary<Vector3, float> ones = Columns(body.Called(one), axis), others = Columns(body.Called(other), axis);
            float[] leads = [.. ones.Keys.Intersect(others.Keys).Select(column => ones[column] - others[column])];

            Assert.NotEmpty(leads);
            Assert.InRange(leads.Count(lead => lead > 0), 0.9 * leads.Length, leads.Length);
        }
    }

    [Theory]
    [InlineData(Sex.Both, "Oropharynx* (see also: digestive system)", "Laryngopharynx* (see also: digestive system)",
        "Esophagus (oesophagus)", "Cardia", "Body of the stomach", "Pyloric antrum", "Pyloric canal", "Pyloric sphincter (pylorus)",
        "Duodenum", "Jejunum", "Ileum", "Terminal ileum", "Cecum (caecum, ileocecal junction)", "Ascending colon",
        "Right colic flexure (hepatic flexure)", "Transverse colon", "Left colic flexure (splenic flexure)", "Descending colon",
        "Sigmoid colon", "Rectum", "Anal canal")]
    [InlineData(Sex.Both, "Neck of the gallbladder", "Cystic duct", "Bile duct", "Hepatopancreatic ampulla", "Major duodenal papilla")]
    [InlineData(Sex.Both, "Renal papillae, L", "Minor calyces, L", "Major calyces, L", "Renal pelvis, L", "Ureter, L",
        "Urinary bladder", "Urethra")]
    [InlineData(Sex.Both, "Trachea (windpipe)", "Main bronchus, R", "Intermediate bronchus", "Middle lobar bronchus",
        "Segmental bronchus BV, R", "Segment V, middle lobe medial")]
    [InlineData(Sex.Both, "Lateral ventricle, L", "Interventricular foramen, L", "Third ventricle", "Cerebral aqueduct",
        "Fourth ventricle", "Median aperture")]
    [InlineData(Sex.Both, "Atrioventricular node (AV node)", "Atrioventricular bundle (bundle of His)", "Bundle branch, L",
        "Subendocardial branches (Purkinje fibers)")]
    [InlineData(Sex.Both, "Anterior papillary muscle of left ventricle", "Tendinous cords of mitral valve",
        "Anterior leaflet of mitral valve", "Fibrous ring of mitral valve")]
    [InlineData(Sex.Both, "External acoustic meatus (ear canal)", "Tympanic membrane (eardrum)", "Malleus (hammer)", "Incus (anvil)",
        "Stapes (stirrup)", "Oval window")]
    [InlineData(Sex.Both, "Tympanic cavity", "Auditory tube (Eustachian tube)", "Nasopharynx")]
    [InlineData(Sex.Both, "Frontal sinus, L", "Middle nasal meatus, L", "Maxillary sinus, L")]
    [InlineData(Sex.Both, "Lacrimal sac, L", "Nasolacrimal duct, L", "Inferior nasal meatus, L")]
    [InlineData(Sex.Both, "Aryepiglottic fold", "Lining of the larynx", "Trachea (windpipe)")]
    [InlineData(Sex.Both, "Lens", "Ciliary zonule (suspensory ligament of lens)", "Ciliary body")]
    [InlineData(Sex.Male, "Tail of epididymis, L", "Ductus deferens, L", "Ejaculatory duct, L", "Prostatic urethra")]
    [InlineData(Sex.Female, "Ovary, L", "Fimbriae of uterine tube, L", "Infundibulum of uterine tube, L",
        "Ampulla of uterine tube, L", "Isthmus of uterine tube, L", Uterus, "Vagina")]
    public void What_leads_into_each_other_is_joined(Sex sex, params string[] chain)
    {
        static float Gap(BodyPiece[] from, BodyPiece[] to) => from
            .SelectMany(a => to.Where(b => a.Comes(within: 20, b)).Select(b => a.Mesh.Vertices.Min(v => b.DistanceTo(v.Position))))
            .DefaultIfEmpty(float.PositiveInfinity).Min();

        Assert.Empty(Bodies(sex)
            .SelectMany(body => chain.Zip(chain.Skip(1), (a, b) => (a, b, Gap: Gap(body.Called(a), body.Called(b)))))
            .Where(joint => joint.Gap > 1.5f).Select(joint => $"{joint.Gap:F1} mm: {joint.a} to {joint.b}"));
    }

    private static IEnumerable<LivingBody> Bodies(Sex sex) => (sex == Sex.Both ? [Sex.Male, Sex.Female] : new[] { sex }).Select(RealBodies.Of);

    /// <summary>For each line of sight along the axis, 3 mm wide, where on it the pieces lie.</summary>
    private static Dictionary<Vector3, float> Columns(BodyPiece[] pieces, Vector3 axis) => pieces
        .SelectMany(piece => piece.Inside.Points)
        .GroupBy(point => Vector3.Round(point * (Vector3.One - axis) / 3) + Vector3.Zero, point => Vector3.Dot(point, axis))
        .ToDictionary(column => column.Key, column => column.Average());
}
